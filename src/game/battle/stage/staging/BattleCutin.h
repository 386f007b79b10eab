#pragma once
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {

// The pictures that announce skills and cards. None is shown yet.
class BattleCutin : public Component {
 public:
  // Where the foes of the skill that runs stand, and whether they are several.
  float TargetX = 0, TargetY = 0;
  bool isMultiTarget = false;

  void Play(const CAction&) {}  // a card
  // A skill, whose motion it starts.
  void Play2(const CAction& act) {
    InGame::CM->GetCharacter(act.source)
        ->MotionSkill(act, InGame::CM->GetCharacter(act.getMotionTargetAvatarID(0)));
  }
  // Either. A skill's attacker has stepped out of the rear already, and its motion is started right after
  // this call: the power-up has to be started within it.
  void LabelPlay(const CAction&) {}
};

}  // namespace btl
