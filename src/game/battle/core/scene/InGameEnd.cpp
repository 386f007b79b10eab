// What follows a wave's last turn, and the way home.
#include "app/scene/bsSceneManager.h"
#include "game/Screens.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/touch/CharacterTouch.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/battle/stage/staging/BattleWave.h"
#include "gvg/CGvG.h"
#include "protocol/GuildBattle.h"
#include "protocol/Mission.h"
#include "tables/rows/M_SpCard.h"

namespace btl {
namespace {

constexpr std::uint16_t continueCard = 1;

BattlePrepare::SingleBattleResult& result() { return BattlePrepare::I().singleBattleResult; }

Task<bool> wantsToContinue() {
  const auto* card = gdTable::Instance()->SpCard.Item(continueCard);
  const std::string name = card ? std::string(card->name) : "";
  // Only the right button is a yes.
  co_return co_await UIDialogHolder::Open({Dialog::BATTLE_CONTINUE, {name}}) == UINormalDialog::Right;
}

}  // namespace

Task<> InGame::BattleEndProc() {
  mode = GameMode::End;
  co_await CM->WaitCharactersMotionEnd();
  const CBattleTeamInfo teamInfo = battle()->getTeamInfo(BattleData::UserTeamID);
  UI->BattleEndProc();
  co_await seconds(1);

  prog = outcome(teamInfo);
  // Waves count from 0: when the third is won, battle is 2 and clearWave becomes 3. Other outcomes
  // leave the number of the last wave that was won.
  if (prog == Prog::Win || prog == Prog::NextBattle) result().clearWave = teamInfo.battle + 1;
  // Only a single battle that was lost or ran out of time, and was not given up, can be continued.
  // A refusal also turns TurnOver into Lose, so the failure is shown and not the time-up effect.
  if ((prog == Prog::Lose || prog == Prog::TurnOver) && BattleData::IsSingle() && !isEscape &&
      battle()->battleCanContinue(battle()->getUserAvatarID()))
    prog = co_await Continue() ? Prog::Continue : Prog::Lose;

  switch (prog) {
    case Prog::Win:
      co_await Wave->MissionWin(teamInfo);
      break;
    case Prog::Lose:
      co_await Wave->MissionFailed(isEscape);
      break;
    case Prog::Draw:
    case Prog::TurnOver:
      prog == Prog::Draw ? Effect->PlayDraw() : Effect->PlayTimeUp();
      result().isBattleFinised = true;
      co_await seconds(2);
      break;
    case Prog::NextBattle:
      co_await NextBattle(teamInfo);
      break;
    case Prog::GvGExit:
      abandon();
      break;
    // Continue() has already set the battle going again, and Loop() goes on to the next turn when
    // it sees this value.
    case Prog::Continue:
      break;
  }
}

// The order matters. Giving up a guild or arena battle comes before everything else, and the turn
// limit before the winner. A mission that was given up without a winner is not a draw and goes on
// to the team check.
InGame::Prog InGame::outcome(const CBattleTeamInfo& teamInfo) const {
  if (isEscape && (BattleData::IsGvG() || BattleData::IsPvP())) return Prog::GvGExit;
  if (proxy->isTurnOver()) return Prog::TurnOver;
  const ETeamID winner = proxy->getWinTeam();
  if (winner == ETeamID::eUnknown && !isEscape) return Prog::Draw;
  if (!BattleData::IsUserTeam(winner)) return Prog::Lose;
  // With battle_max 3, waves 0 and 1 lead to NextBattle and wave 2 to Win.
  return teamInfo.battle + 1 < teamInfo.battle_max ? Prog::NextBattle : Prog::Win;
}

// The party comes back if the player wants it and the server allows the card.
Task<bool> InGame::Continue() {
  if (!co_await wantsToContinue()) co_return false;
  if (!co_await netSeqMissionSpcard::Ask({continueCard})) co_return false;
  const int count = battle()->generateContinueCommandLog(battle()->getUserAvatarID());
  // The entries are executed in one go, without the waits for locks that OneTurn() puts between
  // them.
  for (int i = 0; i < count; ++i) battle()->executeBattleCommandLog(i);
  CGvG::battleCopy(0, 1);
  UI->SetStateNormal();
  // BattleEndProc() has set End, in which update() leaves the HUD alone.
  mode = GameMode::Play;
  co_return true;
}

// The info comes by value: its wave number is needed for the setup, and then it is replaced by the
// new wave's info for Wave2().
Task<> InGame::NextBattle(CBattleTeamInfo teamInfo) {
  result().isBattleFinised = false;
  mode = GameMode::NextBattleSetup;
  CommandLock::BattleInit();
  UI->charaTouch->BattleInit();
  co_await Wave->Wave1();

  battle()->setupNewBattle(BattleData::UserAvatarID, teamInfo.battle + 1);
  teamInfo = battle()->getTeamInfo(BattleData::UserTeamID);
  // The HUD, the characters and the stacks start anew only when the new wave stands and no lock is
  // held. The full save follows, so a battle resumed later begins in this wave.
  co_await until([] { return !CommandLock::IsLocked(); });
  UI->BattleInit();
  CM->BattleInit();
  StackManager->BattleInit();
  Save(CBattleProxy::ESaveFlags::eAll);

  co_await Wave->Wave2(teamInfo);
  UI->SetStateNormal();
  mode = GameMode::Play;
  Tutorial->RunWave2Script();
}

// Errors come here too, in each mode. Exit() reads the value only after a guild battle, to choose
// the guild's home in place of the result.
void InGame::abandon() {
  prog = Prog::GvGExit;
  result().isBattleFinised = false;
}

Task<> InGame::Exit() {
  // From here on onError() only shows its dialog and starts no second Exit().
  isLeaving_ = true;
  mode = GameMode::Pause;
  Clock::get().setTimeScale(1);  // an error may have come while the menu had stopped it
  // There is no proxy when Init() has failed.
  if (proxy) {
    co_await proxy->syncBattleEnd(isEscape);
    proxy->onError.clear();  // what becomes of the link from here on is nothing to the player
    // An error during the sync may have opened a dialog, which has to be closed before the fade.
    co_await errorDialog_;
  }
  if (!Wave->hasEndADV) co_await IEFade(false);
  if (proxy) proxy->disconnect();

  mode = GameMode::None;
  bsSceneManager::Instance()->Request(bsScene::HOME);
  if (BattleData::BattleMode != EBattleMode::eGuildBattle) {
    UIViewHolder::defaultView = BattleData::IsPvP() ? View::UIArenaResultView : View::UISingleResultView;
    co_return;
  }
  // The view is chosen before the request is awaited, because the scene change is already under
  // way and the answer may come after it.
  UIViewHolder::defaultView = prog == Prog::GvGExit ? View::UIGuildHomeView : View::UIGvGResultView;
  co_await netSeqGuildBtlExit::Ask();
}

}  // namespace btl
