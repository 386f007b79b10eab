#pragma once
#include "engine/scene/ComponentKind.h"
#include "engine/ui/Screen.h"

// The root of the 2D screens: how its virtual pixels relate to the window's.
class Gui2d : public Component {
 public:
  using Inert = Gui2d;
  static const ComponentKind kind;

  int manualWidth() const { return Screen::virtualWidth; }
  int activeHeight() const { return Screen::virtualHeight; }
  float pixelSizeAdjustment() const { return Screen::get().pixelSize(); }  // virtual pixels in a screen pixel

  std::unique_ptr<Component> copy() const override { return std::make_unique<Gui2d>(*this); }
};
