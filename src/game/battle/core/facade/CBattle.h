#pragma once
#include <map>
#include <optional>
#include <span>

#include "engine/base/Event.h"
#include "game/battle/core/facade/CBattleAvatarInfo.h"
#include "game/battle/core/facade/CSkillInfo.h"

namespace btl {

// One battle, as the stage and the HUD ask about it and hear of it. Its proxy owns it.
//
//   const CBattleAvatarInfo& avatar = InGame::battle()->getAvatar(id);
//   gauge->show(avatar.hp, avatar.max_hp);
//
// What is shown comes from slot 1 and is read once a frame, so a change is seen from the next frame on. What
// is returned by reference is for this frame only. An id that nobody has gives empty answers.
class CBattle : public Living {
 public:
  using Selection = std::vector<SSelectedAvatar>;

  // Those in `Pre` come before the change, those in `Post` after it.
  Event<const ICmd&, ECommandRemoveReason> onCommandRegisterPost, onCommandUnregisterPre,
      onCommandUnregisterPost;
  Event<const ICmd&, ECommandChangeReason> onCommandChangePre, onCommandChangePost;
  Event<int, int, ECommandChangeReason> onSwapCommandPre;  // the ids of the two commands
  Event<> onRemoveAllCommands;                             // before and after
  Event<std::int64_t, const SBattleAvatar&> onAvatarListRegisterPre, onAvatarListRegisterPost,
      onAvatarListUnregisterPre;
  struct AvatarAction {
    std::int64_t source = 0, target = 0;
    EAvatarAction actionNo{};
    std::array<int, 6> params{};
    std::span<const std::int64_t> avatars;  // the targets of `eAttackBegin`
  };
  Event<const AvatarAction&> onAvatarAction;
  enum class EAvatarEffect { eNull, eCombo };
  Event<std::int64_t, std::int64_t, EAvatarEffect, int> onAvatarEffect;  // source, target, which, how much
  Event<int> onRestoreMapBackGround;                                     // the place of the wave that comes
  Event<> onProgressTurn;  // all that is to be seen of the turn has been replayed
  Event<std::int64_t, const std::string&> onAvatarDebugLog;
  Event<int> onPlayBGM, onPlaySE;
  Event<std::int64_t, int, float> onPlayVoice;  // who, what, after how many seconds

  // The engine begins anew. `wave_ids` has the `M_MissionWave` of each wave that may follow.
  explicit CBattle(SMissionInfo mission, std::vector<std::uint32_t> wave_ids = {});

  static bool isSingleBattle(const SMissionInfo& mission) {
    return mission.mission_type == EMissionType::eMissionType_Single;
  }
  static bool isPvPBattle(const SMissionInfo& mission) { return mission.mission_id == arenaMission; }
  static std::string getStageName(const SMissionInfo& mission, int wave);

  // ---- the battle
  const SMissionInfo& mission() const { return mis; }
  const SBattleContext& getBattleContext(int slot) const;
  int getTurn(int slot) const { return getBattleContext(slot).turn; }
  int getMaxTurn() const { return mis.max_turn; }
  int getWave(int slot) const { return getBattleContext(slot).battle; }
  bool isBattleFinished(int slot) const { return getBattleContext(slot).isFinished(); }
  bool isTurnOver(int slot) const { return getBattleContext(slot).res.isTurnOver; }
  ETeamID getWinTeam(int slot) const;
  CBattleTeamInfo getTeamInfo(ETeamID team);
  std::map<std::int64_t, SAggregate> getAggregate() const;

  // ---- its fighters
  std::int64_t getUserAvatarID() const;
  const CBattleAvatarInfo& getAvatar(std::int64_t avatarID);
  ETeamID getAvatarTeam(std::int64_t avatarID) { return getAvatar(avatarID).teamID; }
  int getTeam(std::int64_t avatarID) const;  // these two as the engine numbers them
  int getEnemyTeam(std::int64_t avatarID) const { return 1 - getTeam(avatarID); }
  CAvatarDisplayInfo getAvatarDisplayInfo(std::int64_t avatarID, std::int64_t viewer) const;
  CChangeAvatarInfos getChangeRequestInfo(std::int64_t avatarID);
  std::span<const SBattleClientInfo> getClientInfoAll_cache(int slot);
  const SBattleClientInfo& getClientInfo_cache(int slot, std::int64_t avatarID);

  // ---- what they can do
  CSkillInfo getAttackCommandInfo(std::int64_t avatarID);
  CSkillInfo getSkillCardCommandInfo(std::int64_t avatarID);
  // The friends to choose from include the fallen in the first, but not in the second, which fills an empty
  // list and brings any other up to date.
  const std::vector<CSkillInfo>& getSkillCommandInfo(std::int64_t avatarID);
  void getSkillCommandInfo(std::int64_t avatarID, std::vector<CSkillInfo>& skills);
  CSkillInfo getSkillInfo(std::int64_t avatarID, EBattleCommandID command);
  int getSpCard(std::int64_t avatarID) { return getClientInfo_cache(1, avatarID).skillCardCommand.commandID; }
  bool getCommandInputEnabled(std::int64_t avatarID,
                              EBattleCommandID command);  // `eNull`: attack or any skill

  // ---- commands that wait
  SCommandStack getBattleCmds() const;  // as they are shown
  CCommandDisplayInfo getCommandDisplayInfo(int nID, std::int64_t viewer, Selection& targets) const;
  int battleGetTargetList_Command(Selection& targets, std::int64_t avatarID) const;  // how many

  // ---- requests, which the player's go through the proxy
  bool addBattleCommand(std::int64_t avatarID, EBattleCommandID command, std::int64_t target);
  void changeRequest(std::int64_t source, std::int64_t target) {
    addBattleCommand(source, EBattleCommandID::ePositionChange, target);
  }
  // What the AI would give now, when so many thousandths of the turn have passed. In the arena it
  // speaks only for the player's side.
  std::optional<SBattleCommand> executeAI(int pointNumberOfTurn) const;
  void setAvatarAI(std::int64_t avatarID, bool on);
  void setAvatarAutoMode(std::int64_t avatarID, bool on);
  void chat(std::int64_t source, int kind);  // an `EChatKind`
  bool battleCanContinue(std::int64_t avatarID) const;

  // ---- the replay. The first two say how many entries there are.
  int generateBattleCommandLogs();
  int generateContinueCommandLog(std::int64_t avatarID);
  void executeBattleCommandLog(int index);
  std::span<const SBattleCommandLog> commandLogs() const { return logs_; }

  // ---- who takes part
  void restoreBattle(const SBattleContext& battle);  // slot 0 becomes this one, and is announced
  void restoreBattle_Avatar();                       // these two only announce what slot 0 holds
  void restoreBattle_Command();
  void registerAvatar(const SBattleAvatar& avatar);
  void unregisterAllTeamAvatar(int team);
  void restoreMapBackGround(int background) { onRestoreMapBackGround(background); }
  void setupNewBattle(std::int64_t avatarID, int wave);  // the next enemies of that fighter's team
  // For lessons; what is out of range is the maximum. The shown slot becomes a copy of slot 0.
  void setAvatarHP(std::int64_t avatarID, int hp);
  void setAvatarAura(std::int64_t avatarID, int aura);
  void setAvatarResetSkillCount(std::int64_t avatarID);  // its skills have all their uses again

  void update();  // a frame begins
  void clearGetClientInfo_cache();
  void cacheAllClear();
  void recover() { cacheAllClear(); }

 private:
  struct Shown {
    CBattleAvatarInfo avatar;
    bool isCurrent = false;
  };
  struct ClientInfos {
    SBattleClientInfo26 all;
    int count = -1;  // not read in this frame
  };

  std::vector<CSkillInfo> skillsOf(std::int64_t avatarID);
  void refresh(std::vector<CSkillInfo>& skills, bool withFallen);
  void announce(const SBattleCommandLog& log, bool isApplied);
  void show(const SBattleCommandLog& log);

  const SMissionInfo mis;
  const std::vector<std::uint32_t> waveIds_;
  std::array<ClientInfos, 2> clientInfos_;
  std::map<std::int64_t, Shown> avatars_;
  std::map<std::int64_t, std::vector<CSkillInfo>> skills_;
  std::span<const SBattleCommandLog> logs_;  // the engine's
  std::vector<std::int64_t> attackTargets;
};

}  // namespace btl
