#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The lesson of the first battle. It has nothing to say yet.
class BattleTutorial : public Component {
 public:
  void InitAfterUIInit() {}
  void RunWave1Script() {}
  void RunWave2Script() {}
};

}  // namespace btl
