/*
 * Turns a press into events: dragOut fires once each time the finger leaves the object, and
 * release comes before dragEnd.
 */
#include "engine/touch/EventTrigger.h"

const ComponentKind EventTrigger::kind = ComponentKind::of<EventTrigger>("event-trigger", nullptr, {});

void EventTrigger::held(const Press& now) {
  const bool left = !now.over && !out_;
  out_ = !now.over;
  if (left) dragOut();
}

void EventTrigger::released(const Press& last) {
  out_ = false;
  const bool drag = last.lost || !last.over;
  release();
  if (drag) dragEnd();
}
