#pragma once
#include <array>
#include <optional>

#include "engine/scene/ComponentKind.h"
#include "engine/touch/Glide.h"
#include "engine/ui/Widget.h"

enum class ButtonState { Normal, Hover, Pressed, Disabled };

// Colours a widget as the button on the same object is: its label, a second picture. The button itself is
// one.
class ButtonTint : public Component {
 public:
  using Inert = ButtonTint;
  static const ComponentKind kind;

  Link<Widget> target{""};  // the object's own widget
  float duration = 0.2f;    // seconds that a change of colour takes

  // States without a colour of their own look like the normal one, somewhat darker when pressed and half as
  // bright when disabled. The normal one is that of the widget.
  Color color(ButtonState state);
  void setColor(ButtonState state, Color color);

  virtual void show(ButtonState state, bool instant = false);
  ButtonState shown() const { return shown_; }

  std::unique_ptr<Component> copy() const override { return std::make_unique<ButtonTint>(*this); }

 protected:
  void disabled() override { change_.finish(); }
  bool atRest() const { return shown_ == ButtonState::Normal && !change_.going(); }

 private:
  std::array<std::optional<Color>, 4> colors_;
  Color own_;  // the widget's, before it left the normal state
  ButtonState shown_ = ButtonState::Normal;
  Glide change_;
};
