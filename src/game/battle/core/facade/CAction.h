#pragma once
#include <vector>

#include "gvg/Codes.h"

namespace btl {

// One attack, skill or card as the stage plays it.
struct CAction {
  enum class EDoubleFlag { eNormal, eDouble1, eDouble2, eDouble3 };
  struct CMotionTarget {
    std::int64_t source = 0, target = 0;
    std::int64_t cover = 0;  // who takes the blow in the target's place
    int param8 = 0, index = 0, hp = 0, aura = 0;
  };

  EDoubleFlag eDoubleFlag{};
  std::int64_t source = 0, target = 0;
  std::vector<std::int64_t> targets;
  std::vector<CMotionTarget> motionTargets;
  int param1 = 0;  // the id of the skill block or card
  int param2 = 0;  // the command type
  EBattleCommandID battleCommandID{};

  // Null and 0 past the end.
  const CMotionTarget* getMotionTarget(std::size_t index) const {
    return index < motionTargets.size() ? &motionTargets[index] : nullptr;
  }
  std::int64_t getMotionTargetAvatarID(std::size_t index) const {
    if (const auto* motion = getMotionTarget(index)) return motion->target;
    return index < targets.size() ? targets[index] : 0;
  }

  bool isNormalAttack() const { return param2 == 1; }
  bool isSkill() const { return param2 >= 2 && param2 <= 6; }
  bool isSpecialCard() const { return meaningOf(battleCommandID).kind == CommandMeaning::eSpecialCard; }
};

}  // namespace btl
