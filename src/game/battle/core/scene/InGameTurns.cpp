// Turn after turn: the log is replayed while the timer runs and commands are given for the turns to come.
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {
namespace {

constexpr int wholeTurn = 1000;

// About how long the stage takes for these entries of a turn's log.
float stageSecondsOf(std::span<const SBattleCommandLog> logs) {
  constexpr float plain = 1.1f, named = 3.4f, swap = 3;  // a skill or a card is announced first
  float sum = 0, swaps = 0;
  for (const SBattleCommandLog& log : logs) {
    if (log.m_type == ELogType::eLogType_TurnProgress) break;
    if (log.m_type == ELogType::eLogType_SwapCommand) swaps = swap;  // they go side by side
    if (log.action() == EAvatarAction::eChangePosition) sum += plain;
    if (log.action() != EAvatarAction::eAttackBegin) continue;
    sum += meaningOf(static_cast<EBattleCommandID>(log.m_param3)).kind == CommandMeaning::eAttack ? plain
                                                                                                  : named;
  }
  return sum + swaps;
}

// The stage runs so many times as fast, and the turn's timer as ever.
void setStageHaste(float haste) {
  Clock::get().setTimeScale(haste);
  BattleData::TimerSpeed = 1 / haste;
}

// A guild battle's next turn comes by the server's clock. In the arena whoever acts late would miss a turn,
// as a fighter takes its next command when it has been seen to act. So a crowded turn is shown faster.
void fitStageInto(float secondsLeft, std::span<const SBattleCommandLog> logs) {
  constexpr float toStepBack = 1, fastest = 6;
  setStageHaste(std::clamp(stageSecondsOf(logs) / std::max(secondsLeft - toStepBack, 0.1f), 1.f, fastest));
}

}  // namespace

Task<> InGame::Loop() {
  if (isEscape) co_return;
  if (BattleData::IsPvP()) {
    co_await proxy->progressTurn();
    BattleData::fStartTimer = false;
  }
  while (true) {
    isSynced_ = false;
    BattleData::Turn = battle()->getTurn(1);
    co_await OneTurn();
    co_await syncTurn();
    if (IsBattleEnd()) {
      co_await BattleEndProc();
      if (prog != Prog::Continue && prog != Prog::NextBattle) co_return;
    }
    Save(CBattleProxy::ESaveFlags::eDynamicOnly);
    co_await proxy->progressTurn();
  }
}

// All that is to be seen of the turn.
Task<> InGame::OneTurn() {
  turnUpdated = false;
  logi = logsSize = 0;
  sentByAI_.clear();
  if (IsBattleEnd()) co_return;
  timer_ = run(TurnTimer());
  if (!std::exchange(showsTurns_, true))  // the first one may have been running for a while
    for (const auto& [id, one] : CM->Characters())
      if (one->gauge) one->gauge->RestartProgress();
  ExecuteAI(0);
  UI->OnUpdateTurn();
  logsSize = battle()->generateBattleCommandLogs();
  const bool isPressed = !proxy->isLocal() && !battle()->isBattleFinished(0);
  const Token usualPace = isPressed ? Token([] { setStageHaste(1); }) : Token();
  while (logi < logsSize && !turnUpdated) {
    const auto rest = battle()->commandLogs().subspan(logi);
    if (isPressed && rest.front().action() == EAvatarAction::eAttackBegin)
      fitStageInto(isEscape ? 0 : untilTurnEndSecond, rest);  // one who leaves isn't kept waiting
    battle()->executeBattleCommandLog(logi++);
    UI->OnUpdateCommand();
    co_await until([this] { return !CommandLock::IsLocked() || isSynced_; });
  }
}

// Its end, when its time is over.
Task<> InGame::syncTurn() {
  const double probeTime = Clock::get().gameTime() + 2 * TURNSECOND;
  bool hasProbed = false;
  const auto goesOn = [this] {
    if (proxy->holdsTurn() || proxy->waitsForServer()) return true;
    return untilTurnEndSecond > 0 && !proxy->isSkipTurn(IsPause());
  };
  while (goesOn() && !isEscape && !isSynced_) {
    if (Clock::get().gameTime() >= probeTime && !std::exchange(hasProbed, true)) proxy->sendProbe();
    co_await nextFrame();
  }
  timer_.cancel();
  untilTurnEndSecond = 0;

  // The AI spreads its commands over the turn's time, and a skipped turn has had none of it.
  if (proxy->isLocal() && !IsBattleEnd())
    while (ExecuteAI(wholeTurn)) continue;
  while (logi < logsSize) battle()->executeBattleCommandLog(logi++);
}

Task<> InGame::TurnTimer() {
  // The server's turn has been running while the opening was shown.
  untilTurnEndSecond =
      TURNSECOND - (closedAt_ ? static_cast<float>(Clock::get().realTime() - *closedAt_) : 0);
  BattleData::fStartTimer = true;
  while (untilTurnEndSecond > 0) {
    co_await nextFrame();
    if (IsPause() || proxy->holdsTurn()) continue;
    ExecuteAI(static_cast<int>((TURNSECOND - GetUntilNextTurnSecond()) * wholeTurn / TURNSECOND));
    untilTurnEndSecond =
        std::max(untilTurnEndSecond - Clock::get().frameTime() * BattleData::TimerSpeed, 0.0f);
  }
}

// At most one command. `progress` is how much of the turn has passed.
bool InGame::ExecuteAI(int progress) {
  const auto command = IsEnemyAIEnabled ? battle()->executeAI(progress) : std::nullopt;
  if (!command) return false;
  // The AI repeats its choice until the server's echo has come.
  if (!proxy->isLocal() && !sentByAI_.emplace(command->avatar_id, command->cmd_id).second) return false;
  return proxy->addBattleCommand(command->avatar_id, BattleData::Turn, command->cmd_id, 0);
}

void InGame::onSyncAction() {
  isSynced_ = true;
  if (BattleData::IsGvG()) closedAt_ = Clock::get().realTime();
  untilTurnEndSecond = 0;
}

}  // namespace btl
