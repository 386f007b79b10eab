#pragma once
#include <set>

#include "engine/scene/Component.h"
#include "game/battle/core/proxy/CBattleProxy.h"

namespace btl {

class BattleCharacterManager;
class BattleCutin;
class BattleDebug;
class BattleDelegates;
class BattleDialog;
class BattleEffect;
class BattleStackManager;
class BattleTutorial;
class BattleUI;
class BattleVariables;
class BattleVoiceManager;
class BattleWave;

// Runs the BATTLE scene from the proxy's first word to the way home. The scene's parts stand on its object
// and find each other here; outside a battle they are absent.
//
//   InGame::Effect->PlayCritical(InGame::CM->GetCharacter(id)->object()->worldPosition());
class InGame : public Component {
 public:
  enum class GameMode { None, Initialize, FadeIn, Play, Pause, NextBattleSetup, End };

  static inline auto& mode = ClassWide::ofGame(GameMode::None);
  static inline float& TURNSECOND = ClassWide::ofGame(0.0f);

  static inline Ref<InGame> Game;
  static inline Ref<BattleVariables> Variables;
  static inline Ref<BattleEffect> Effect;
  static inline Ref<BattleCharacterManager> CM;
  static inline Ref<BattleUI> UI;
  static inline Ref<BattleStackManager> StackManager;
  static inline Ref<BattleDelegates> Delegates;
  static inline Ref<BattleCutin> CutIn;
  static inline Ref<BattleDialog> Dialog;
  static inline Ref<BattleWave> Wave;
  static inline Ref<BattleVoiceManager> VoiceMan;
  static inline Ref<BattleTutorial> Tutorial;
  static inline Ref<BattleDebug> debug;
  static Ref<CBattleProxy> getProxy() { return Game ? Game->proxy.get() : nullptr; }
  static Ref<CBattle> battle() { return getProxy() ? getProxy()->getBattleContext() : nullptr; }

  static bool IsInBattle() { return mode != GameMode::None; }
  static bool IsPlayMode() { return mode == GameMode::Play || mode == GameMode::Pause; }
  static Token PushApplicationBack(std::function<void()> handler);  // takes no key in the first tutorial
  static Task<> IEFade(bool fadeIn);

  bool IsEnemyAIEnabled = false;

  void SetPause(bool pause, bool stopTime = false);
  bool IsPause() const { return mode == GameMode::Pause || isEscape; }
  void SetEscape() { isEscape = true; }  // the player gives up
  bool IsEscaping() const { return isEscape; }
  void SetTurnUpdateFlag() { turnUpdated = true; }  // what is left of the turn's log waits for the turn's end
  float GetUntilNextTurnSecond() const { return std::max(std::min(untilTurnEndSecond, TURNSECOND), 0.0f); }

  // For the design room, before its start: the scene has its parts and this proxy, and no course.
  void StandStill(std::unique_ptr<CBattleProxy> own);

  void start() override;
  void update() override;
  void destroyed() override;

 private:
  enum class Prog { Win, Draw, Lose, TurnOver, Continue, NextBattle, GvGExit };

  // InGame.cpp
  Task<> InMain();
  Task<bool> Init();
  void InitScripts();
  Task<> Prepare();
  Task<> Setup();
  void SetMap();
  Task<> Waiting();
  Task<> BattleStart();
  void Save(CBattleProxy::ESaveFlags flags);
  Task<> onError(CBattleProxy::EResult result);

  // InGameTurns.cpp
  Task<> Loop();
  Task<> OneTurn();
  Task<> syncTurn();
  Task<> TurnTimer();
  bool ExecuteAI(int progress);
  void onSyncAction();
  bool IsBattleEnd() const { return proxy->isBattleFinished() || isEscape; }

  // InGameEnd.cpp
  Task<> BattleEndProc();
  Prog outcome(const CBattleTeamInfo& teamInfo) const;
  Task<bool> Continue();
  Task<> NextBattle(CBattleTeamInfo teamInfo);
  void abandon();
  Task<> Exit();

  std::unique_ptr<CBattleProxy> proxy;
  Running main_, timer_, errorDialog_;
  bool receiveFlag = false, isEscape = false, isLeaving_ = false, hasHud_ = false, showsTurns_ = false;
  Prog prog = Prog::Win;

  float untilTurnEndSecond = 0;
  std::optional<double> closedAt_;  // the real time at which a guild battle's server last closed a turn
  bool turnUpdated = false;
  bool isSynced_ = false;      // the server has ended the turn: the replay waits for nothing any more
  int logi = 0, logsSize = 0;  // the next entry of the turn's log, and how many it has
  std::set<std::pair<std::int64_t, EBattleCommandID>> sentByAI_;  // to a server, in this turn
};

}  // namespace btl
