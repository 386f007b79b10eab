/*
 * Computes a widget's rectangle from another widget's or the screen's, and sets it through size
 * and pivot. fit() does the work; besides wake() and start(), advance() calls it while the
 * component is active, from the list that Layout runs once a frame.
 */
#include "engine/layout/Anchor.h"

#include "engine/layout/Layout.h"
#include "engine/ui/Area.h"
#include "engine/ui/Screen.h"

const ComponentKind Anchor::kind = ComponentKind::of<Anchor>(
    "anchor", nullptr,
    {property("target", &Anchor::target), property("left", &Anchor::left), property("right", &Anchor::right),
     property("bottom", &Anchor::bottom), property("top", &Anchor::top)});

namespace {

// One direction of a rectangle: a side that isn't tied moves along with the other.
void tie(float& start, float& length, std::optional<float> low, std::optional<float> high) {
  // Uses the old length. From start 0 and length 10, a high of 20 alone gives start 10; with a low
  // of 5 as well, start 5 and length 15.
  if (high && !low) start = *high - length;
  if (low) start = *low;
  if (low && high) length = std::max(0.f, *high - *low);
}

std::optional<float> beyond(std::optional<float> offset, float side) {
  if (offset) *offset += side;
  return offset;
}

}  // namespace

void Anchor::fit() {
  const Ref<Widget> widget = object()->get<Widget>();
  const Ref<Widget> other = target ? target->from(*this) : nullptr;
  // A target that can't be found leaves the widget as it is; the screen stands in only where no
  // target is named.
  if (!widget || (target && !other)) return;
  constexpr float width = Screen::virtualWidth, height = Screen::virtualHeight;
  const Affine toOwn = object()->transform().inverse();
  const Rect around = other ? boundsOf(toOwn * other->object()->transform(), other->localArea())
                            : boundsOf(toOwn, {-width / 2, -height / 2, width, height});

  const Rect before = widget->localArea();
  Rect area = before;
  tie(area.x, area.width, beyond(left, around.x), beyond(right, around.right()));
  tie(area.y, area.height, beyond(bottom, around.y), beyond(top, around.top()));
  if (area == before) return;
  widget->setSize(area.size());
  // The pivot is the object's place within the rectangle as a fraction, so the object needn't
  // move: start -10 and length 40 give 0.25. Without a length there is nothing to divide by.
  const auto pivot = [](float start, float length) { return length > 0 ? -start / length : 0.5f; };
  widget->setPivot({pivot(area.x, area.width), pivot(area.y, area.height)});
}

void Anchor::enabled() {
  rest();
  go();
}

bool Anchor::advance() {
  if (!isActiveAndEnabled()) return false;
  fit();
  return true;
}

MotionList& Anchor::list() const { return Layout::get().fitting; }
