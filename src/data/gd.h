#pragma once
#include "engine/scene/Component.h"

// The root of the game's data: the master tables, then the player's data. It stands in the first scene; a
// later one finds them made.
class gd : public Component {
 public:
  static inline bool isInitialized = false;
  void wake() override;
};
