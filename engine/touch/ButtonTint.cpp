/*
 * Fades a widget to the colour of a button's state. A state without a given colour gets one
 * derived from the normal colour, which is read from the widget while it rests and remembered in
 * own_ once it is tinted.
 */
#include "engine/touch/ButtonTint.h"

namespace {

Property colorFor(std::string_view name, ButtonState state) {
  return {name, [state](Component& component, std::string_view text) {
            Color color;
            if (!parseValue(text, color)) return false;
            static_cast<ButtonTint&>(component).setColor(state, color);
            return true;
          }};
}

Color dimmed(Color color, float light) {
  return {color.r * light, color.g * light, color.b * light, color.a};
}

}  // namespace

const ComponentKind ButtonTint::kind = ComponentKind::of<ButtonTint>(
    "button-tint", nullptr,
    {property("target", &ButtonTint::target), property("duration", &ButtonTint::duration),
     colorFor("normal", ButtonState::Normal), colorFor("hover", ButtonState::Hover),
     colorFor("pressed", ButtonState::Pressed), colorFor("disabled", ButtonState::Disabled)});

Color ButtonTint::color(ButtonState state) {
  if (auto& given = colors_[static_cast<std::size_t>(state)]) return *given;
  if (state == ButtonState::Normal) {
    const Ref<Widget> widget = target.from(*this);
    // Away from rest the widget shows a tint. Taking that for the normal colour would darken it
    // again with each press.
    return widget && atRest() ? widget->color() : own_;
  }
  const Color normal = color(ButtonState::Normal);
  if (state == ButtonState::Pressed) return dimmed(normal, 0.8f);
  return state == ButtonState::Disabled ? dimmed(normal, 0.64f) : normal;
}

void ButtonTint::setColor(ButtonState state, Color color) {
  colors_[static_cast<std::size_t>(state)] = color;
  // Shows the present state anew, so that a change to its colour is seen at once.
  show(shown_, true);
}

void ButtonTint::show(ButtonState state, bool instant) {
  if (state == shown_ && change_.going() && !instant) return;
  const Ref<Widget> widget = target.from(*this);
  // This and color(state) have to come before shown_ changes, because atRest() depends on it: on
  // the way back to normal, own_ must be used and not the tint.
  if (widget && atRest()) own_ = widget->color();
  const Color from = widget ? widget->color() : own_, to = color(state);
  shown_ = state;
  change_.start(*this, instant || from == to ? 0 : duration, [widget, from, to](float factor) {
    if (widget) widget->setColor(mix(from, to, factor));
  });
}
