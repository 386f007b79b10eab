#pragma once
#include "engine/task/Task.h"
#include "game/battle/core/facade/CBattle.h"
#include "protocol/BattlePackets.h"

namespace btl {

// Stands between the scene and the battle, wherever that is decided. The player's wishes go through it:
//
//   InGame::getProxy()->addBattleCommand(fighter, BattleData::Turn, EBattleCommandID::eSkill1, target);
//
// The scene calls `connect`, after `onPrepare` `enter`, after `onEnter` the set-ups and `syncCountDownStart`,
// then `syncBattleStart`, `progressTurn` between turns, `syncBattleEnd` and `disconnect`.
class CBattleProxy : public Living {
 public:
  enum class EResult {
    eSuccess,
    eFail,
    eError_client_Internal,
    eError_connectionTimeout,
    eError_sendingData,
    eError_WebSocket_unknown,
    eError_DataError_ArgumentOutOfRangeException,
    eError_DataError_IndexOutOfRangeException,
    eError_DataError_JSON,
    eError_DataError_Unknown,
    eError_versionMismatch,
    eError_wait,
    eError_wrongCommand,
    eError_periodBefore,
    eError_periodAfter,
    eError_battleEnd,
    eError_initializeError,
    eError_noContext,
    eError_routeError,
    eError_turnError,
    eError_userDuplicate,
    eError_userNoData,
    eError_PvP_MatchingNoBody,
  };
  enum class ESaveFlags { eAll, eStaticOnly, eDynamicOnly };
  using EChatKind = btl::EChatKind;
  using CChatLog = btl::CChatLog;
  using CBattleLog = btl::CBattleLog;

  Event<> onPrepare, onRecover, onDisconnect;
  Event<EResult> onEnter;
  Event<EResult, const std::string&> onError;
  Event<int> onSyncAction;                                 // the server has ended this turn
  Event<std::int64_t, std::int64_t, int> onChangeRequest;  // the server tells: source, target, mode
  Event<std::int64_t, bool> onSetAutoMode;
  Event<const CChatLog&> onChat;
  Event<const CBattleLog&> onBattleLog;
  Event<const std::vector<CChatLog>&> onGetChatLog;
  Event<const std::vector<CBattleLog>&> onGetBattleLog;
  Event<std::int64_t, const std::string&> onAvatarDebugLog;  // of `helper`

  virtual ~CBattleProxy() = default;

  // ---- the course of a battle
  virtual void connect(const std::string& serverURL);
  virtual void enter(int /*missionID*/, std::span<const SBattleAvatar> /*avatars*/) {}
  virtual Task<> syncCountDownStart() { co_await nextFrame(); }
  virtual Task<> syncBattleStart(int /*turn*/) { co_await nextFrame(); }
  virtual Task<> progressTurn() { co_await nextFrame(); }
  virtual Task<> syncBattleEnd(bool /*fExit*/) { co_await nextFrame(); }
  virtual void disconnect();  // leaves the outcome in `BattlePrepare`
  virtual void update();
  virtual void sendProbe() {}
  virtual void save(ESaveFlags) {}
  virtual bool userErrorResponse() { return true; }  // to the dialog of `onError`; true: the scene leaves

  // ---- wishes. A command is false only when it is known at once that it was refused.
  virtual bool addBattleCommand(std::int64_t /*source*/, int /*turn*/, EBattleCommandID,
                                std::int64_t /*target*/) {
    return false;
  }
  virtual void changeRequest(std::int64_t /*source*/, std::int64_t /*target*/, int /*mode*/ = 0) {}
  virtual void setAvatarAI(std::int64_t /*source*/, bool /*on*/) {}
  virtual void setAutoMode(std::int64_t /*source*/, bool /*on*/) {}
  virtual void chat(std::int64_t /*source*/, EChatKind, const std::string& /*say*/) {}
  virtual void getChatLog(int /*oldest_chat_no*/) {}
  virtual void getBattleLog(int /*oldest_turn*/) {}

  // ---- questions
  virtual bool isLocal() const { return false; }  // commands reach the engine inside the call that gives them
  virtual bool isSkipTurn(bool /*isPaused*/) const { return false; }  // the turn doesn't wait for its timer
  virtual bool holdsTurn() const { return false; }       // its time stands still, and it doesn't end
  virtual bool waitsForServer() const { return false; }  // only `onSyncAction` ends the turn, not its timer
  virtual bool isResumeStart() const { return false; }
  virtual int getBGM() const { return usualBGM; }
  virtual SBattleInfo::ELastWaveType getLastWaveType() const { return {}; }  // of the wave that is fought
  virtual bool isBattleFinished() const { return !battleContext || battleContext->isBattleFinished(1); }
  virtual ETeamID getWinTeam() const {
    return battleContext ? battleContext->getWinTeam(1) : ETeamID::eUnknown;
  }
  virtual bool isTurnOver() const { return battleContext && battleContext->isTurnOver(1); }
  bool isNetError() const { return m_isNetError; }
  int getUntilStartMilliSeconds() const { return until_start_milli_seconds; }  // -1: not told yet
  int getTurnMilliSecond() const;
  int getBackGround() const;
  static bool isSystemRelease_Detail();
  std::int64_t getUserIDFromAvataID(std::int64_t avatar_id) const;  // 0 for who isn't in the battle

  Ref<CBattle> getBattleContext() const { return battleContext.get(); }  // none before it has been entered

  // Shows developers a text over a fighter.
  void helper(std::int64_t avatarID, const std::string& msg) const { onAvatarDebugLog(avatarID, msg); }

 protected:
  static constexpr int usualBGM = 6;

  // Slots 0 and 1 become this one. False, with `onError`, when the tables or the engine won't have it.
  bool createBattle(const SBattleContext& context);
  static void executeTurn();  // on slot 0, and slot 1 is ready to show it
  // For what no server is told of.
  void setAvatarAIHere(std::int64_t source, bool on);
  void setAutoModeHere(std::int64_t source, bool on);
  CChatLog chatLineOf(int chat_no, std::int64_t source, EChatKind kind, std::string say) const;  // said now
  int getBGMOfWave() const;
  SBattleInfo::ELastWaveType typeOfWave() const;

  std::unique_ptr<CBattle> battleContext;
  int until_start_milli_seconds = -1;
  bool m_isNetError = false;
};

struct CBattleProxyFactory {
  static std::unique_ptr<CBattleProxy> create(EBattleMode mode);  // null for the arena without a match

  // A test's own proxy, for every mode.
  static inline auto& standIn = ClassWide::ofGame<std::function<std::unique_ptr<CBattleProxy>()>>();
};

}  // namespace btl
