#pragma once
#include "engine/scene/Component.h"

// The second root: creates the game systems, and finishes their set-up once the first root and the game's
// data stand.
class gs : public Component {
 public:
  static inline Ref<gs> Instance;

  void wake() override;
  void update() override;

 private:
  Task<> FinalSetup();
};
