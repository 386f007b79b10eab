#pragma once
#include "engine/scene/Component.h"

namespace btl {

// Marks a button of the HUD that the lesson's scripts allow and forbid. One without it is always allowed.
class BattleTutorialButton : public Component {
 public:
  bool IsScriptEnabled = false;
};

// The lesson of the first battle: a script for each of its two waves, which runs beside the turns and leads
// the player's hand. In any other battle both do nothing.
class BattleTutorial : public Component {
 public:
  void RunWave1Script();
  void RunWave2Script();
};

}  // namespace btl
