/*
 * Turns the calls that come for a finger into the button's look, sound, long tap and claim on a
 * drag. Presses and hovering set two flags, from which followFingers() works out the state;
 * SetState() hands it to the tints of the object, this button among them, and show() changes the
 * sprite. Long tap and drag start take the press through the router before they call out.
 */
#include "engine/touch/UIButtonEx.h"

#include "engine/base/Clock.h"
#include "engine/touch/TouchArea.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Sprite.h"

namespace {

Property spriteFor(std::string_view name, ButtonState state) {
  return {name, [state](Component& component, std::string_view text) {
            static_cast<UIButtonEx&>(component).setSprite(state, std::string(text));
            return true;
          }};
}

}  // namespace

const ComponentKind UIButtonEx::kind = ComponentKind::of<UIButtonEx>(
    "button", &ButtonTint::kind,
    {property("sound", &UIButtonEx::SoundSEID), property("long-tap", &UIButtonEx::LongTapThreshold),
     property("drag-threshold", &UIButtonEx::dragThreshold), spriteFor("normal-sprite", ButtonState::Normal),
     spriteFor("hover-sprite", ButtonState::Hover), spriteFor("pressed-sprite", ButtonState::Pressed),
     spriteFor("disabled-sprite", ButtonState::Disabled)});

// ---- looks

void UIButtonEx::wake() {
  object()->getOrAdd<TouchArea>();
  if (!isEnabled()) SetState(ButtonState::Disabled, true);
}

void UIButtonEx::enabled() {
  // Forgets an earlier press, or the next hovered() could make the button look pressed again.
  pressed_ = hovered_ = false;
  SetState(ButtonState::Normal, true);
}

void UIButtonEx::setEnabled(bool on) {
  if (on == isEnabled()) return;
  Component::setEnabled(on);
  if (!on) SetState(ButtonState::Disabled);
}

void UIButtonEx::SetState(ButtonState state, bool instant) {
  // The button itself counts even when it is off, since setEnabled() shows the disabled look after
  // switching it off. Other tints that are off are passed over.
  for (auto& component : object()->components())
    if (auto* tint = dynamic_cast<ButtonTint*>(component.get()); tint && (tint == this || tint->isEnabled()))
      tint->show(state, instant);
}

void UIButtonEx::show(ButtonState state, bool instant) {
  if (const Ref<Sprite> picture = target.from(*this).as<Sprite>()) {
    // Read while shown() still gives the old state, so that a name set by code in the meantime
    // comes back later.
    if (shown() == ButtonState::Normal) ownSprite_ = picture->spriteName();
    picture->setSpriteName(sprite(state));
  }
  ButtonTint::show(state, instant);
}

const std::string& UIButtonEx::sprite(ButtonState state) const {
  const std::string& own = sprites_[static_cast<std::size_t>(state)];
  if (!own.empty()) return own;
  return sprites_[0].empty() ? ownSprite_ : sprites_[0];
}

void UIButtonEx::setSprite(ButtonState state, std::string name) {
  sprites_[static_cast<std::size_t>(state)] = std::move(name);
  if (state == shown() || state == ButtonState::Normal) show(shown(), true);  // others may look like that one
}

void UIButtonEx::followFingers() {
  // Hovering comes first: a pressed finger that slides off shows Normal, and Pressed again once it
  // is back.
  const ButtonState state = !hovered_  ? ButtonState::Normal
                            : pressed_ ? ButtonState::Pressed
                                       : ButtonState::Hover;
  if (state != shown()) SetState(state);
}

// ---- fingers

void UIButtonEx::pressed(const Press& press) {
  pressed_ = hovered_ = true;
  followFingers();
  const auto& play = TouchRouter::get().onTapSe;
  if (SoundSEID >= 0 && play) play(SoundSEID);
  if (LongTapThreshold <= 0) giveLongTap(press);
}

void UIButtonEx::held(const Press& press) {
  if (press.over && !press.used && Clock::get().realTime() - press.since >= LongTapThreshold)
    giveLongTap(press);
}

void UIButtonEx::giveLongTap(const Press& press) {
  // Without listeners the press isn't taken, so it can still become a click.
  if (longTap.empty()) return;
  TouchRouter::get().keep(press.finger);
  longTap();
}

void UIButtonEx::released(const Press&) {
  pressed_ = false;
  followFingers();
}

void UIButtonEx::hovered(bool on) {
  hovered_ = on;
  followFingers();
}

bool UIButtonEx::ponders(const Press& press) const {
  // A finger that creeps doesn't hold up the scroll view for ever.
  const bool near = (press.position - press.start).lengthSquared() <= 4 * dragThreshold;
  // With a threshold of 256, 33 moves of one pixel add up to only 33, but 33 squared is 1089, more
  // than 1024, so the waiting ends.
  return dragStart && !press.used && press.squaredMoves <= dragThreshold && near;
}

bool UIButtonEx::claims(const Press& press) {
  if (!dragStart || press.used || press.squaredMoves <= dragThreshold) return false;
  // Taken even if the handler then declines, so one press asks it once.
  TouchRouter::get().useUp(press.finger);
  // Seen as a plain std::function, since a copy of an Uncopied starts empty and calling it would
  // throw.
  const std::function<bool(Vec2)>& given = dragStart;
  const auto handler = given;  // it may be replaced while it runs
  return handler(press.position - press.start);
}
