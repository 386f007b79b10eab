#pragma once
#include "engine/scene/Component.h"

namespace btl {

// Shakes the stage. Not yet.
class BattleUICameraShake : public Component {
 public:
  void CutinShake() {}
  void SkillShake() {}
};

}  // namespace btl
