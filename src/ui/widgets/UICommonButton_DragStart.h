#pragma once
#include "ui/widgets/UICommonButton.h"

// A button that can also be dragged away from its place.
class UICommonButton_DragStart : public UICommonButton {
 public:
  using Inert = UICommonButton_DragStart;
  // Gets the finger's way so far. True: the finger is the button's from here on; else a list above may
  // scroll.
  using OnDrag = std::function<bool(Vec2 way)>;

  void SetCallbackDragStart(OnDrag drag);
};
