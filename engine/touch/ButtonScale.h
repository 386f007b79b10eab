#pragma once
#include "engine/touch/Glide.h"
#include "engine/touch/Touch.h"
#include "engine/ui/Widget.h"

// Lets a button give way a little while it is pressed. The target stands below the button, so that the place
// to touch stays as it is.
class ButtonScale : public Component, public TouchListener {
 public:
  using Inert = ButtonScale;
  static const ComponentKind kind;

  Link<Widget> target{"Background"};
  Vec2 scale{0.95f, 0.95f};  // while it is pressed
  float duration = 0.1f;

  void pressed(const Press&) override { shrink(true); }
  void released(const Press&) override { shrink(false); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<ButtonScale>(*this); }

 protected:
  void enabled() override { rest(); }  // a copy may have been made in the middle of a press
  void disabled() override { rest(); }

 private:
  void rest();
  void shrink(bool on);

  Vec2 own_{1, 1};  // the target's scale when nobody presses
  bool small_ = false;
  Glide change_;
};
