/*
 * Turns a scroll view's value and visible part into the thumb's place, and a finger's place back
 * into a value. show() moves the thumb without raising changed; setValue() raises changed but
 * leaves the thumb to the next show(). Both directions go through track(), so that drawing and
 * dragging agree on lengths.
 */
#include "engine/layout/ScrollBar.h"

#include <algorithm>

#include "engine/touch/TouchRouter.h"

const ComponentKind ScrollBar::kind =
    ComponentKind::of<ScrollBar>("scroll-bar", nullptr, {property("thumb", &ScrollBar::thumb)});

namespace {

constexpr float leastThumb = 24;  // still easy to hold

}  // namespace

bool ScrollBar::isUpright() const {
  const auto widget = object()->get<Widget>();
  // A square bar counts as lying.
  return widget && widget->height() > widget->width();
}

ScrollBar::Track ScrollBar::track() const {
  const auto widget = object()->get<Widget>();
  if (!widget) return {};
  const float length = std::max(widget->width(), widget->height());
  // A bar shorter than the least thumb is filled by it; the inner minimum keeps the clamp's lower
  // limit from passing its upper one.
  return {length, std::clamp(size_ * length, std::min(leastThumb, length), length)};
}

void ScrollBar::setValue(float value) {
  // Clamping would let a NaN through, so what isn't finite becomes 0.
  value_ = std::isfinite(value) ? std::clamp(value, 0.f, 1.f) : 0;
  changed(value_);
}

void ScrollBar::show(float value, float size) {
  value_ = value;
  size_ = size;
  const auto widget = object()->get<Widget>();
  const auto knob = thumb.from(*this);
  if (widget) widget->setEnabled(size < 1);
  if (!widget || !knob) return;
  knob->setEnabled(size < 1);

  const Track bar = track();
  // On a bar of 200 with a quarter visible the thumb is 50 and has room for 150; value 0.5 puts
  // its start at 75.
  const float start = bar.room() * value;
  const Rect area = widget->localArea();
  const Rect own = isUpright() ? Rect{area.x, area.top() - start - bar.thumb, area.width, bar.thumb}
                               : Rect{area.x + start, area.y, bar.thumb, area.height};
  (isUpright() ? knob->setHeight(bar.thumb) : knob->setWidth(bar.thumb));
  // The place is reckoned in the bar's coordinates, which are those of the thumb's position only
  // if it is a direct child.
  if (knob->object()->parent() != object()) return;
  // Read after the thumb got its new length, which moves its centre unless the pivot is in the
  // middle.
  const Vec2 place = own.center() - knob->localArea().center();
  Vec3 position = knob->object()->position();
  (isUpright() ? position.y : position.x) = isUpright() ? place.y : place.x;
  knob->object()->setPosition(position);
}

float ScrollBar::placeOf(const Press& press) const {
  const auto widget = object()->get<Widget>();
  if (!widget) return 0;
  const Vec2 point = pointIn(*object(), press.position);
  return isUpright() ? widget->localArea().top() - point.y : point.x - widget->localArea().x;
}

// A press beside the thumb brings its middle there.
void ScrollBar::pressed(const Press& press) {
  const Track bar = track();
  // With the thumb from 75 to 125, a press at 90 grips it at 15, and a drag to 120 gives (120 -
  // 15) / 150 = 0.7. A press at 160 misses it: the grip becomes 25 and the value 0.9 at once.
  grip_ = placeOf(press) - bar.room() * value_;
  if (grip_ >= 0 && grip_ <= bar.thumb) return;
  grip_ = bar.thumb / 2;
  follow(press);
}

void ScrollBar::follow(const Press& press) {
  const Track bar = track();
  // A thumb that fills the bar has no room to move, and none to divide by.
  if (bar.room() > 0) setValue((placeOf(press) - grip_) / bar.room());
}
