#pragma once
#include "app/ClassWide.h"
#include "engine/scene/Component.h"

// The root of the game's data: the master tables, then the player's data. It stands in the first scene; a
// later one finds them made.
class gd : public Component {
 public:
  static inline bool& isInitialized = ClassWide::ofGame(false);
  void wake() override;
};
