/*
 * Works out which rectangle an object can be touched in and enters the area in the router's list
 * when it is enabled.
 */
#include "engine/touch/TouchArea.h"

#include <algorithm>

#include "engine/touch/TouchRouter.h"
#include "engine/ui/Area.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

const ComponentKind TouchArea::kind = ComponentKind::of<TouchArea>(
    "touch-area", nullptr, {property("size", &TouchArea::size), property("center", &TouchArea::center)});

namespace {

// The first widgets and windows on and below an object.
void cover(std::optional<Rect>& all, const SceneObject& object, const Affine& place) {
  // A widget or a clipping panel ends the descent, so what lies below it adds nothing.
  if (const auto widget = object.get<Widget>()) return include(all, boundsOf(place, widget->localArea()));
  if (const auto panel = object.get<Panel>(); panel && panel->clips())
    return include(all, boundsOf(place, panel->window()));
  for (auto& child : object.children())
    if (child->isActive())
      cover(all, *child, place * Affine::of(child->position().xy(), child->scale(), child->turn()));
}

}  // namespace

Rect TouchArea::area() const {
  if (size) return {center.x - size->x / 2, center.y - size->y / 2, size->x, size->y};
  std::optional<Rect> covered;
  cover(covered, *object(), {});
  return covered.value_or(Rect{});
}

void TouchArea::enabled() {
  if (listed_ || !TouchRouter::exists()) return;
  TouchRouter::get().areas_.emplace_back(*this);
  listed_ = true;
}

// The answer also becomes the flag: an area dropped from the list can enter again, while one
// switched off and on between two dispatches is still listed and not entered twice.
bool TouchArea::stays() { return listed_ = isActiveAndEnabled(); }
