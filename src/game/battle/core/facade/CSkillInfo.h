#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "tables/ids/Values.h"

namespace btl {

// An attack, skill or card that a fighter can be told to use.
struct CSkillInfo {
  // How friends are chosen for it: not at all, all of them, by the player, by the rules.
  enum class EAllyTargetType { eNone, eAll, ePartial, eAuto };
  using Target = Table::eM_SkillBlockTargetType;

  int commandID = 0;    // of the weapon, skill block or card
  int commandType = 0;  // 1 attack, 2 to 6 skills, 7 card
  int turn = 0, aura = 0, usage_count = 0, remain = 0;
  bool enable = false;
  std::string name1, name2;  // these three of skills only
  std::array<std::int32_t, 10> in_chip_id{};
  std::int64_t avatar_id = 0;
  int team_id = 0;
  int any_tgt_type = Target::eTarget_Disable;
  std::vector<std::int64_t> targetAvatar;  // the friends to choose from; each gets an arrow

  bool isNormalAttack() const { return commandType == 1; }
  bool isSkill() const { return commandType >= 2 && commandType <= 6; }
  bool isSpCard() const { return commandType == 7; }
  bool isSingleTarget() const {
    return isAnyOf(Target::eTarget_Disable_Single, Target::eTarget_Enemy_Single,
                   Target::eTarget_Ally_Any_Single, Target::eTarget_Ally_Limitation_Single,
                   Target::eTarget_Ally_Auto_Single);
  }
  bool isPluralTarget() const {
    return isAnyOf(Target::eTarget_Disable_Plural, Target::eTarget_Enemy_Plural,
                   Target::eTarget_Ally_All_Plural, Target::eTarget_Ally_Auto_Plural);
  }
  EAllyTargetType getAllyTargetType() const {
    using enum EAllyTargetType;
    if (isAnyOf(Target::eTarget_Ally_Any_Single, Target::eTarget_Ally_Limitation_Single)) return ePartial;
    return isAnyOf(Target::eTarget_Ally_All_Plural)                                      ? eAll
           : isAnyOf(Target::eTarget_Ally_Auto_Single, Target::eTarget_Ally_Auto_Plural) ? eAuto
                                                                                         : eNone;
  }

 private:
  bool isAnyOf(auto... targets) const { return ((any_tgt_type == targets) || ...); }
};

}  // namespace btl
