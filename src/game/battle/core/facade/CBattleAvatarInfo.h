/*
 * Holds plain snapshots of fighters and teams for the display. `CBattle` fills them from the
 * engine's data, and nothing here reads the engine's slots or writes back. Questions about a
 * command go through `command`, which turns a command id into one of the stored states, so the
 * small query methods all agree on what an id means. A snapshot is as old as its last filling.
 */
#pragma once
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/core/facade/CAvatarBuffer.h"

namespace btl {

// Whether a fighter threatens the one who looks at it.
struct CAvatarDisplayInfo {
  // The engine's number is cast straight to this type, so the order of the values must match it.
  enum class EThreatAuraEffect { eNull, eNormal };
  std::int64_t avatarID = 0, targetAvatarID = 0;
  bool isExclamationMark = false;
  EThreatAuraEffect eThreatAuraEffect{};

  EThreatAuraEffect getThreatAuraEffect() const { return eThreatAuraEffect; }
};

// A fighter as it is shown in this frame.
struct CBattleAvatarInfo {
  // Also cast from the engine's numbers: 0 is the front row, 1 the rear. `getChangeRequestInfo`
  // relies on the same 0.
  enum class EPosition { eForward, eRear, eUnknown };
  enum class EAttribute { eStone, eScissors, ePaper, eNothing };
  // What the player may do with one command, and why not. The defaults describe a command that
  // can't be given, which is what `command` returns for an id it doesn't know.
  struct Command {
    bool enable = false;
    int Reason = 0;  // the bits of `EReasonAddCommand`
    int turn = 0, aura = 0, remain = 0;
  };

  std::int64_t avatarID = 0, user_id = 0;
  int open_range = 0, btl_type = 0;
  std::string name;
  SAvatarConfig avatar_configuration;
  std::array<std::int64_t, 5> equipment_id{}, sub_equipment_id{}, appearance_equipment_id{};
  int level = 0;
  EPosition ePosition{};
  ETeamID teamID{};
  int hp = 0, max_hp = 0, aura = 0, max_aura = 0;
  EAttribute attackAttribute{};
  // Filled by clearing, adding and `setup`, in that order, each time the state is taken.
  CAvatarBuffer buffer;
  bool online = false, automode = false;
  Command attackCommand, skillCardCommand, positionChangeCommand;
  // The index is the `skill` of `CommandMeaning`.
  std::array<Command, 3> skillCommand;

  bool isForward() const { return ePosition == EPosition::eForward; }
  bool isRear() const { return ePosition == EPosition::eRear; }
  // HP decides here. The overload that takes a command id looks at the reason bits of that command
  // instead, so the two can differ.
  bool isDead() const { return hp < 1; }
  bool isSupport() const { return btl_type == 2; }
  bool isAlly() const { return BattleData::IsUserTeam(teamID); }
  bool isEnemy() const { return teamID == BattleData::OppositTeamID(); }

  // A command of the AI answers like the player's.
  Command command(EBattleCommandID id) const {
    const CommandMeaning meaning = meaningOf(id);
    if (meaning.kind == CommandMeaning::eAttack) return attackCommand;
    if (meaning.kind == CommandMeaning::eSpecialCard) return skillCardCommand;
    if (meaning.kind == CommandMeaning::ePositionChange) return positionChangeCommand;
    // An index past the three skills falls through to the empty command instead of reading beyond
    // the array.
    if (meaning.kind == CommandMeaning::eSkill && meaning.skill < std::ssize(skillCommand))
      return skillCommand[meaning.skill];
    return {};
  }
  int getTurn(EBattleCommandID id) const { return command(id).turn; }
  int getRemain(EBattleCommandID id) const { return command(id).remain; }
  int getAura(EBattleCommandID id) const { return command(id).aura; }
  bool getCommandInputEnabled(EBattleCommandID id) const { return command(id).enable; }

  using Reason = EReasonAddCommand;
  // True if at least one of `bits` is set. Several reasons can hold at once: with `Reason` 6,
  // asking for 2 or for 4 both gives true, and asking for 1 gives false.
  bool checkCommandReason(EBattleCommandID id, int bits) const { return command(id).Reason & bits; }
  bool isDisable(EBattleCommandID id) const { return checkCommandReason(id, Reason::eDisable); }
  bool isShortageAura(EBattleCommandID id) const { return checkCommandReason(id, Reason::eShortageAura); }
  bool isOverCommand(EBattleCommandID id) const { return checkCommandReason(id, Reason::eOverCommand); }
  bool isTurnOverCommand(EBattleCommandID id) const {
    return checkCommandReason(id, Reason::eTurnOverCommand);
  }
  bool isBadStatus(EBattleCommandID id) const { return checkCommandReason(id, Reason::eBadStatus); }
  bool isDead(EBattleCommandID id) const { return checkCommandReason(id, Reason::eDead); }
  bool isShortage(EBattleCommandID id) const { return checkCommandReason(id, Reason::eShortage); }
};

// Those with whom a fighter could change rows.
struct CChangeAvatarInfos {
  enum class EWindowMode { eForwardToRear, eRearToForward };
  struct CChangeAvatarInfo {
    // Each state comes twice, without and with a request to change rows. `getChangeRequestInfo`
    // chooses among them.
    enum class EIconType {
      eOnline,
      eOnlineAndAuto,
      eNPC,
      eRequest_Online,
      eRequest_OnlineAndAuto,
      eRequest_NPC
    };
    std::int64_t avatarID = 0;
    std::string name;
    EIconType eIconType{};
    int hp = 0, max_hp = 0;
    EAGuildAdminRoleID leader_role_type{};

    bool isGuildLeader() const { return leader_role_type == EAGuildAdminRoleID::eGuildLeader; }
    bool isGuildSubhead() const { return leader_role_type == EAGuildAdminRoleID::eGuildSubhead; }
  };

  // Named after the move the fighter itself would make: one in front gets `eForwardToRear`, and
  // `requests` then lists those in the rear.
  EWindowMode eWindowMode{};
  std::vector<CChangeAvatarInfo> requests;
};

struct CBattleTeamInfo {
  int maxTurn = 0, turn = 0;
  std::string name;
  std::int64_t avatar_id_for_icon = 0;  // the leader
  int fightingStrengthMax = 0, fightingStrength = 0;
  int battle = 0, battle_max = 0;  // the wave from 0, and how many there are
  std::string stageName;
  // Copies, so they remain as they were when the client info cache is read anew.
  std::vector<SBattleClientInfo> guildMembersInfo;
};

}  // namespace btl
