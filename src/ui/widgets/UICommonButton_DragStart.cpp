/*
 * Wraps the drag callback so that the tutorial's runs after it, whether or not the drag was taken.
 */
#include "ui/widgets/UICommonButton_DragStart.h"

void UICommonButton_DragStart::SetCallbackDragStart(OnDrag drag) {
  if (!drag) {
    button()->dragStart = {};
    return;
  }
  button()->dragStart = [self = Ref(this), drag = std::move(drag)](Vec2 way) {
    const bool taken = drag(way);
    self->tutorialTap();
    return taken;
  };
}
