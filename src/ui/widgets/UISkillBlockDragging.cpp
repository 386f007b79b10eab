/*
 * Moves a dragged thing along with the first touch: `Init` takes the starting point, `update`
 * passes on each frame's move, and `Drop` reports the last point and removes the component.
 */
#include "ui/widgets/UISkillBlockDragging.h"

#include "assets/sound/gsSound.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Screen.h"
#include "tables/ids/eSoundSETable.h"

void UISkillBlockDragging::Init(const OnFinger& begin, OnFinger update, OnFinger finish) {
  onUpdate = std::move(update);
  onFinish = std::move(finish);
  // `finger_` is still at the origin, so the first move is the point itself.
  const Vec2 point = follow();
  if (begin) begin(point);
  gsSound::PlaySE(Table::eSoundSETable::SE_SELECT);
}

Vec2 UISkillBlockDragging::follow() {
  const auto touches = Input::get().touches();
  // Leaves `finger_` as it was, so `Drop` can still say where the finger was lifted.
  if (touches.empty()) return {};
  const Vec2 before = std::exchange(finger_, touches[0].position);
  return (finger_ - before) * Screen::get().pixelSize();
}

Vec2 UISkillBlockDragging::FingerIn(const SceneObject& object) const { return pointIn(object, finger_); }

void UISkillBlockDragging::update() {
  const Vec2 move = follow();
  if (!Input::get().touchHeld())
    Drop();
  else if (onUpdate)
    onUpdate(move);
}

void UISkillBlockDragging::Drop() {
  const auto dragged = object();
  // Emptied before it is called, so a `Drop` from within it can't call it again.
  if (const auto finish = std::exchange(onFinish, {})) finish(finger_ * Screen::get().pixelSize());
  if (dragged) dragged->remove(this);
}
