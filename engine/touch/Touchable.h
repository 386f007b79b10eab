#pragma once
#include "engine/touch/TouchArea.h"

// A component that reacts to fingers on its own object. The object gets a touch area when it has none.
class Touchable : public Component, public TouchListener {
 public:
  void wake() override { object()->getOrAdd<TouchArea>(); }
};
