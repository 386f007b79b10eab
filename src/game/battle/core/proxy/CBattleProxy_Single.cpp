/*
 * Runs a battle on the device itself. Entering either builds a new context from the mission and
 * the avatars or takes up a saved one, and both ways lead through createBattle before success is
 * reported. After that, commands, target changes and chat go to the battle context, and a turn is
 * executed here at once. Saving writes two records, a static one about the mission and a dynamic
 * one with the battle's image.
 */
#include "game/battle/core/proxy/CBattleProxy_Single.h"

#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/prepare/CBattleSaveStatic.h"
#include "gvg/CGvG.h"
#include "net/netSeq.h"
#include "protocol/Mission.h"

namespace btl {
namespace {

void saveStatic(int wave) {
  const BattlePrepare::Master& master = BattlePrepare::I().master();
  const auto& mission = BattlePrepare::I().singleBattleResult;
  const std::string text = toJson(CBattleSaveStatic{
      master.url, master.hash, master.bytes, mission.singleMissionInfo, mission.singleMissionID,
      mission.mission_wave_ids, wave, gdOutGame::Instance()->IsNormalMission,
      gdOutGame::Instance()->Temp.difficult, BattleData::IsAutoMode(), BattleData::ExitBattleNextViewId()});
  gdUserData::SaveSuspendStaticData({text.begin(), text.end()});
}

void saveDynamic(const SBattleContext& battle) {
  const ByteView image = gvg::imageOf(battle);
  gdUserData::SaveSuspendDynamicData({image.begin(), image.end()});
}

}  // namespace

void CBattleProxy_Single::connect(const std::string& serverURL) {
  CBattleProxy::connect(serverURL);
  onPrepare();
}

void CBattleProxy_Single::enter(int missionID, std::span<const SBattleAvatar> avatars) {
  // The saved state alone decides which way is taken: with one, missionID and avatars go unused.
  const auto saved = std::move(BattlePrepare::I().dynamicData);
  fResumeStart = saved != nullptr;
  chat_no = 1;
  // On failure this leaves before onEnter, so no success is reported.
  if (!(saved ? resume(*saved) : begin(missionID, avatars))) return;
  until_start_milli_seconds = 0;
  onEnter(EResult::eSuccess);
}

bool CBattleProxy_Single::begin(int missionID, std::span<const SBattleAvatar> avatars) {
  const auto battle = std::make_unique<SBattleContext>();
  CGvG::initializeBattleContext(*battle, missionID);
  for (const SBattleAvatar& avatar : avatars) CGvG::addBattleAvatar(*battle, avatar);
  // The seed is drawn from 1 upwards, so it isn't 0. It has to be set before createBattle is given
  // the context; a resumed battle keeps the seed in its saved context.
  battle->rSeed = Random::get().between(1, INT32_MAX - 1);
  if (!createBattle(*battle)) return false;
  CGvG::applyAllAvatarPassiveEffect_cs2(gvg::bothTeams);
  CGvG::battleCopy(1, 0);  // so that the gauges don't jump when the first turn begins
  return true;
}

bool CBattleProxy_Single::resume(const SBattleContext& saved) {
  if (!createBattle(saved)) return false;
  CGvG::battleCopy(2, 0);
  BattlePrepare::I().singleBattleResult.clearWave = saved.battle;
  return true;
}

Task<> CBattleProxy_Single::progressTurn() {
  executeTurn();
  co_await nextFrame();
}

void CBattleProxy_Single::save(ESaveFlags flags) {
  if (!battleContext) return;
  if (flags == ESaveFlags::eStaticOnly) {  // the last state goes on with it
    // Read before the static write and put back after it, so the dynamic record ends up as it was,
    // whatever the static write does to it.
    const Bytes last = gdUserData::GetSuspendDynamicData();
    saveStatic(battleContext->getWave(0));
    return gdUserData::SaveSuspendDynamicData(last);
  }
  if (flags == ESaveFlags::eAll) saveStatic(battleContext->getWave(0));
  saveDynamic(battleContext->getBattleContext(0));
}

bool CBattleProxy_Single::addBattleCommand(std::int64_t source, int, EBattleCommandID command,
                                           std::int64_t target) {
  if (!battleContext || !battleContext->addBattleCommand(source, command, target)) return false;
  // Asked only once the command has been accepted. Until the request has finished, holdsTurn()
  // reports true.
  if (command == EBattleCommandID::eSpecialCard)
    cardRequest_ = netSeqMissionSpcard(
        MissionSpcardRequestBody{static_cast<std::uint16_t>(battleContext->getSpCard(source))}, nullptr);
  return true;
}

void CBattleProxy_Single::changeRequest(std::int64_t source, std::int64_t target, int) {
  if (battleContext) battleContext->changeRequest(source, target);
}

// The board shows the player's own lines when they come back.
void CBattleProxy_Single::chat(std::int64_t source, EChatKind kind, const std::string& say) {
  if (battleContext) battleContext->chat(source, static_cast<int>(kind));
  // The number goes up only when somebody listens; the first line after enter gets 1.
  if (!onChat.empty()) onChat(chatLineOf(chat_no++, source, kind, say));
}

}  // namespace btl
