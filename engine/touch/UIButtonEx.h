#pragma once
#include "engine/base/Event.h"
#include "engine/touch/ButtonTint.h"
#include "engine/touch/Touch.h"

// The button. It colours its target and changes its sprite, and brings the other tints of its object along.
//
// One press gives one of click, long tap or drag start. A disabled button gives none, and lets touches
// through to what lies below it in the same panel.
class UIButtonEx : public ButtonTint, public TouchListener {
 public:
  using Inert = UIButtonEx;
  static const ComponentKind kind;

  Event<> click;
  Event<> longTap;  // only a button that somebody listens to here has a long tap
  // Gets the way that the finger has gone, in screen pixels. It says whether the finger is its own from here
  // on; otherwise a scroll view above may have it.
  Uncopied<std::function<bool(Vec2)>> dragStart;

  float LongTapThreshold = 0.5f;  // seconds of real time; 0: as soon as it is pressed
  float dragThreshold = 256;      // for the sum of the squared movements of one press
  int SoundSEID = 0;              // played when it is pressed (TouchRouter::onTapSe); -1: none

  void setEnabled(bool on) override;
  // The look alone. It lasts until the next touch or change.
  void SetState(ButtonState state, bool instant = false);
  ButtonState state() const { return shown(); }
  void dropPress() { released({}); }  // no longer looks pressed, though the finger is down

  // An empty name: as in the normal state.
  const std::string& sprite(ButtonState state) const;
  void setSprite(ButtonState state, std::string name);

  void show(ButtonState state, bool instant) override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<UIButtonEx>(*this); }

  void wake() override;
  void pressed(const Press& press) override;
  void held(const Press& press) override;
  void released(const Press& press) override;
  void tapped(const Press&) override { click(); }
  void hovered(bool on) override;
  bool claims(const Press& press) override;
  bool ponders(const Press& press) const override;
  bool refuses() const override { return !isEnabled(); }

 protected:
  void enabled() override;

 private:
  void giveLongTap(const Press& press);
  void followFingers();

  std::array<std::string, 4> sprites_;
  std::string ownSprite_;
  bool pressed_ = false, hovered_ = false;
};
