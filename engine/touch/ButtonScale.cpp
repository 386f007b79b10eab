/*
 * Glides the target between its own scale and the pressed one, and jumps to the end when the
 * component is switched on or off.
 */
#include "engine/touch/ButtonScale.h"

const ComponentKind ButtonScale::kind = ComponentKind::of<ButtonScale>(
    "button-scale", nullptr,
    {property("target", &ButtonScale::target), property("scale", &ButtonScale::scale),
     property("duration", &ButtonScale::duration)});

void ButtonScale::rest() {
  shrink(false);
  change_.finish();
}

void ButtonScale::shrink(bool on) {
  const Ref<Widget> widget = target.from(*this);
  if (!widget || on == small_) return;
  // During a glide back the scale is somewhere between, so the one remembered earlier stays valid.
  if (on && !change_.going()) own_ = widget->object()->scale();
  small_ = on;
  const Vec2 from = widget->object()->scale(), to = on ? own_ * scale : own_;
  change_.start(*this, duration, [widget, from, to](float factor) {
    if (widget) widget->object()->setScale(from + (to - from) * factor);
  });
}
