/*
 * Turns a finger's way on the screen into movement of a widget. claims() decides when a press
 * becomes a drag, dragged() moves the target and keeps a running speed, and dropped() lets it
 * glide out. Both ways of moving go through moveBy(), which holds the target to its region.
 */
#include "engine/touch/DragObject.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/ui/Area.h"
#include "engine/ui/Painter.h"

const ComponentKind DragObject::kind = ComponentKind::of<DragObject>(
    "drag-object", nullptr,
    {property("target", &DragObject::target), property("region", &DragObject::region),
     property("momentum", &DragObject::momentum)});

bool DragObject::claims(const Press& press) {
  constexpr float slack = 8;  // screen pixels that a tap may stray
  // Compares squares: a stray of (5, 5) gives 50 and stays a tap, (6, 6) gives 72, over 64, and is
  // a drag.
  if ((press.position - press.start).lengthSquared() <= slack * slack) return false;
  speed_ = {};
  return true;
}

void DragObject::dragged(const Press& press) {
  const Ref<Camera> camera = Painter::get().cameraOf(*object());
  if (!camera) return;
  const Vec2 way =
      camera->toWorld(press.position).xy() - camera->toWorld(press.position - press.movement).xy();
  moveBy(way);
  // Each frame halves the weight of the older speeds, so the last moments count most.
  if (const float passed = Clock::get().realFrameTime(); passed > 0) speed_ = (speed_ + way / passed) / 2;
}

void DragObject::dropped(const Press&) {
  if (!momentum) return;
  constexpr float seconds = 1;
  // The curve below starts with a slope of 3. A speed of 300 gives a way of 100, of which 87.5 is
  // done at half time.
  const Vec2 whole = speed_ * (seconds / 3);  // so that it goes on as fast as it was
  slide_.start(*this, seconds, [this, whole, gone = Vec2{}](float factor) mutable {
    const float left = 1 - factor;
    const Vec2 now = whole * (1 - left * left * left);
    moveBy(now - std::exchange(gone, now));
  });
}

namespace {

// How far something from `low` to `high` has to move to fill a window, or to stay in it.
float correction(float low, float high, float windowLow, float windowHigh) {
  // The moves that would align the low and the high edges; any between them will do, and the one
  // nearest to 0 is taken. For -430 to 170 in a window from -200 to 200 they are 230 and 30, so it
  // moves by 30.
  const float first = windowLow - low, last = windowHigh - high;
  return std::clamp(0.f, std::min(first, last), std::max(first, last));
}

}  // namespace

void DragObject::moveBy(Vec2 way) {
  const Ref<Widget> moving = target.from(*this);
  if (!moving) return;
  SceneObject& top = *moving->object();
  const auto move = [&](Vec2 step) { top.setWorldPosition(top.worldPosition() + Vec3(step)); };
  move(way);
  const Ref<Panel> panel = region.from(*this);
  if (!panel) return;
  const Rect content = boundsOf(top.transform(), moving->localArea());
  const Rect window = boundsOf(panel->object()->transform(), panel->window());
  move({correction(content.x, content.right(), window.x, window.right()),
        correction(content.y, content.top(), window.y, window.top())});
}
