#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "gvg/Exchange.h"

namespace btl {

class CBattle;
struct CSkillInfo;

// How the icon of a waiting command is framed and marked for the fighter who looks at it.
struct CCommandDisplayInfo : SCommandDisplayInfo {
  enum class ECommandBorderColor { eNull, eGreen, eRed, eYellow };
  enum class ECommandDangerEffect { eNull, eRed, eBlue, ePurple };

  ECommandBorderColor getCommandBorderColor() const {
    using enum ECommandBorderColor;
    return isEnemyInclude ? eRed : isOwner ? eYellow : isAllyInclude ? eGreen : eNull;
  }
  ECommandDangerEffect getCommandDangerEffect() const {
    using enum ECommandDangerEffect;
    return isEnemyNegative_Red      ? eRed
           : isEnemyNegative_Blue   ? eBlue
           : isEnemyNegative_Purple ? ePurple
                                    : eNull;
  }
};

// A command that waits, as the stage knows it.
struct ICmd {
  enum class ETeamID { eUnknown, eRed, eBlue };
  using ECommandType = CommandMeaning::Kind;

  std::int64_t avatarID = 0, targetAvatarID = 0;
  EBattleCommandID eCommandID{};
  int nTurnTrigger = 0, nID = 0, nSort = 0;
  std::int8_t nStatus0 = 0, nStatus1 = 0, nStatus2 = 0, nStatus3 = 0;
  ETeamID eTeamID{};

  static ICmd create(CBattle& battle, const SBattleCommand& src);

  ECommandType getCommandType() const { return meaningOf(eCommandID).kind; }
  bool isAttackType() const { return getCommandType() == ECommandType::eAttack; }
  bool isSkillType() const { return getCommandType() == ECommandType::eSkill; }
  bool isSpecialCardType() const { return getCommandType() == ECommandType::eSpecialCard; }
  bool isPositionChangeType() const { return getCommandType() == ECommandType::ePositionChange; }
  bool isRedTeam() const { return eTeamID == ETeamID::eRed; }
  bool isBlueTeam() const { return eTeamID == ETeamID::eBlue; }
  bool isStatus_Stun() const { return nStatus0 > 0; }

  // Both are empty without a battle, and `targets` then stays as it was.
  CSkillInfo getSkillInfo(Ref<CBattle> battle) const;
  CCommandDisplayInfo getCommandDisplayInfo(Ref<CBattle> battle, std::int64_t viewer,
                                            std::vector<SSelectedAvatar>& targets) const;
};

using ETeamID = ICmd::ETeamID;

// The engine numbers its teams from 0.
constexpr ETeamID sideOf(int team) {
  return team == 0 ? ETeamID::eRed : team == 1 ? ETeamID::eBlue : ETeamID::eUnknown;
}

}  // namespace btl
