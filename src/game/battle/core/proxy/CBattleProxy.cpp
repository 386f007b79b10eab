/*
 * Holds what local and online battles have in common: it builds the battle from a context,
 * computes turns, hands the outcome to `BattlePrepare` and picks the proxy for a mode. `connect`
 * clears part of the last outcome, `createBattle` fills the engine's two slots, `executeTurn`
 * moves slot 0 ahead while slot 1 keeps the state before the turn, and `disconnect` writes down
 * how it ended. `battleContext` is null until `createBattle` has succeeded.
 */
#include "game/battle/core/proxy/CBattleProxy.h"

#include "app/bsServerTime.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "entities/CMissionManager.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/online/CBattleProxy_Guild.h"
#include "game/battle/online/CBattleProxy_PvP.h"
#include "gvg/CGvG.h"
#include "tables/gdTable.h"

namespace btl {

void CBattleProxy::connect(const std::string&) {
  m_isNetError = false;
  until_start_milli_seconds = -1;
  auto& result = BattlePrepare::I().singleBattleResult;
  result.clearWave = result.useSpacialCard = 0;
}

bool CBattleProxy::createBattle(const SBattleContext& context) {
  const auto& waves = BattlePrepare::I().singleBattleResult.mission_wave_ids;
  const auto mission = CMissionManager::createMissionInfo(*gdTable::Instance(), context.mis, waves);
  const char* flaw = gvg::checkContext(context);
  if (!mission || flaw) {
    // Both checks have run by now, and the flaw of the context goes first. mission.error() is read
    // only when there is no flaw, and then the mission is certain to have failed.
    onError(EResult::eError_initializeError, flaw ? flaw : mission.error());
    return false;
  }
  battleContext = std::make_unique<CBattle>(*mission, waves);
  CGvG::battleSetBattleContext(context);
  CGvG::battleCopy(1, 0);
  return true;
}

void CBattleProxy::executeTurn() {
  // The copy must come before the turn is computed, or slot 1 would lose the state from which the
  // turn is shown.
  CGvG::battleCopy(1, 0);
  CGvG::battleExecuteLog();
}

void CBattleProxy::setAvatarAIHere(std::int64_t source, bool on) {
  if (battleContext) battleContext->setAvatarAI(source, on);
}

void CBattleProxy::setAutoModeHere(std::int64_t source, bool on) {
  if (battleContext) battleContext->setAvatarAutoMode(source, on);
  // The event goes out even without a battle, unlike the change itself.
  onSetAutoMode(source, on);
}

SBattleInfo::ELastWaveType CBattleProxy::typeOfWave() const {
  if (!battleContext) return {};
  const auto& waves = battleContext->mission().info;
  const int wave = battleContext->getWave(0);
  // With three waves the indices run from 0 to 2, so a wave counter of 3, past the last one,
  // counts as eNormal.
  return wave < std::ssize(waves) ? waves[wave].last_wave_type : SBattleInfo::ELastWaveType::eNormal;
}

int CBattleProxy::getBGMOfWave() const {
  const auto& waves = BattlePrepare::I().singleBattleResult.mission_wave_ids;
  // The usual music also plays when the list of waves is empty or has been passed.
  if (!battleContext || battleContext->getWave(0) >= std::ssize(waves)) return usualBGM;
  return CGvG::queryInfo_cs2(0, EQueryInfo::eBGM_FromWaveID,
                             static_cast<int>(waves[battleContext->getWave(0)]));
}

CChatLog CBattleProxy::chatLineOf(int chat_no, std::int64_t source, EChatKind kind, std::string say) const {
  std::string now = bsServerTime::get().GetDataTimeNow().text("yyyy-MM-dd HH:mm:ss.fff");
  return {std::move(now), chat_no, source, getUserIDFromAvataID(source), kind, std::move(say)};
}

std::int64_t CBattleProxy::getUserIDFromAvataID(std::int64_t avatar_id) const {
  return battleContext ? battleContext->getAvatar(avatar_id).user_id : 0;
}

void CBattleProxy::update() {
  if (battleContext) battleContext->update();
}

void CBattleProxy::disconnect() {
  // Listeners are called first, while the last outcome and the resumed state are still in place.
  onDisconnect();
  onSyncAction.clear();
  m_isNetError = false;
  BattlePrepare::I().dynamicData = nullptr;

  auto& result = BattlePrepare::I().singleBattleResult;
  // The old outcome is cleared before the test for a battle, so a proxy that never got one doesn't
  // leave the results of an earlier battle behind. clearWave isn't touched here.
  result.aggs.clear(), result.teamAvatarID.clear();
  result.playerTeam = {}, result.useSpacialCard = 0, result.isTimeUp = false;
  if (!battleContext) return;
  result.aggs = battleContext->getAggregate();
  result.isTimeUp = battleContext->isTurnOver(1);
  result.playerTeam = battleContext->getAvatarTeam(battleContext->getUserAvatarID());
  for (const SBattleAvatar& fighter : battleContext->getBattleContext(0).fighters()) {
    result.teamAvatarID[sideOf(fighter.team())].push_back(fighter.id());
    const CSkillInfo card = battleContext->getSkillCardCommandInfo(fighter.id());
    // Only uses beyond `remain` count: 3 uses with a remain of 1 add 2, 1 use with a remain of 3
    // adds nothing. A negative remain is left out.
    if (card.remain >= 0 && card.usage_count >= card.remain)
      result.useSpacialCard += card.usage_count - card.remain;
  }
}

int CBattleProxy::getTurnMilliSecond() const { return CGvG::queryInfo_cs2(0, EQueryInfo::eTurnTime); }
int CBattleProxy::getBackGround() const { return CGvG::queryInfo_cs2(0, EQueryInfo::eBackGround); }
bool CBattleProxy::isSystemRelease_Detail() { return gdUserData::General().SystemRelease() & 1; }

std::unique_ptr<CBattleProxy> CBattleProxyFactory::create(EBattleMode mode) {
  if (standIn) return standIn();
  switch (mode) {
    case EBattleMode::eSingleBattle:
    case EBattleMode::eTutorialSingleBattle:
    case EBattleMode::eTutorialGuildBattle:
      return std::make_unique<CBattleProxy_Single>();
    case EBattleMode::eGuildBattle:
      return std::make_unique<CBattleProxy_Guild>();
    case EBattleMode::ePvPBattle:
      // Without a match the switch is left, and the caller gets null.
      if (const auto& match = BattlePrepare::I().matchingInfo)
        return std::make_unique<CBattleProxy_PvP>(match);
  }
  return nullptr;
}

}  // namespace btl
