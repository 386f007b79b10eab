#pragma once
#include "engine/touch/Glide.h"
#include "engine/touch/Touchable.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

// Moves a widget with the finger: a map under its own picture, or under any of its icons.
class DragObject : public Touchable {
 public:
  using Inert = DragObject;
  static const ComponentKind kind;

  Link<Widget> target{""};  // the object's own widget
  // Whose window the target keeps filled, or stays in when it is the smaller one. None: it moves freely.
  Link<Panel> region;
  bool momentum = true;  // it goes on for a while when it is let go

  void pressed(const Press&) override { slide_.stop(); }
  bool claims(const Press& press) override;
  void dragged(const Press& press) override;
  void dropped(const Press&) override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<DragObject>(*this); }

 protected:
  void disabled() override { slide_.stop(); }

 private:
  void moveBy(Vec2 way);  // in the world's space

  Vec2 speed_;  // of the last moments, a second
  Glide slide_;
};
