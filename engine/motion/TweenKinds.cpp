/*
 * Ties each kind of tween to the value of its object that it reads and writes. `TweenOf::apply`
 * calls `present` once after `begin`, to get the start value, and `show` at each step with the
 * mixed one. Without the component that holds the value, `present` gives a default and `show` does
 * nothing.
 */
#include "engine/motion/TweenKinds.h"

#include "engine/ui/Widget.h"

namespace {

template <class T>
ComponentKind kindOf(std::string_view tag) {
  // `from` and `to` are members of `TweenOf`, so one template serves kinds with different value
  // types.
  return ComponentKind::of<T>(tag, &Tween::kind, {property("from", &T::from), property("to", &T::to)});
}

}  // namespace

const ComponentKind TweenPosition::kind = kindOf<TweenPosition>("tween-position");
const ComponentKind TweenScale::kind = kindOf<TweenScale>("tween-scale");
const ComponentKind TweenTurn::kind = kindOf<TweenTurn>("tween-turn");
const ComponentKind TweenAlpha::kind = kindOf<TweenAlpha>("tween-alpha");
const ComponentKind TweenColor::kind = kindOf<TweenColor>("tween-color");

// Must choose the same space as `show`, or a movement would start from the wrong place.
Vec3 TweenPosition::present() const { return world ? object()->worldPosition() : object()->position(); }
void TweenPosition::show(Vec3 position) {
  if (world)
    object()->setWorldPosition(position);
  else
    object()->setPosition(position);
}

Vec2 TweenScale::present() const { return object()->scale(); }
void TweenScale::show(Vec2 scale) { object()->setScale(scale); }

float TweenTurn::present() const { return object()->turn(); }
void TweenTurn::show(float degrees) { object()->setTurn(degrees); }

float TweenAlpha::present() const {
  const auto fading = object()->get<Fading>();
  return fading ? fading->alpha() : 1;
}
void TweenAlpha::show(float alpha) {
  if (auto fading = object()->get<Fading>()) fading->setAlpha(alpha);
}

Color TweenColor::present() const {
  const auto widget = object()->get<Widget>();
  return widget ? widget->color() : Color{};
}
void TweenColor::show(Color color) {
  if (auto widget = object()->get<Widget>()) widget->setColor(color);
}
