#pragma once
#include "engine/base/Event.h"
#include "engine/touch/Touchable.h"

// Tells what fingers do on any object.
class EventTrigger : public Touchable {
 public:
  using Inert = EventTrigger;
  static const ComponentKind kind;

  Event<> press, release, click;
  Event<> hoverOver, hoverOut;
  Event<> select, deselect;  // the last object that was pressed is the selected one
  Event<> dragOut;           // the finger left the object while it was down
  Event<> dragEnd;           // the press ended as a drag, not as a tap

  void pressed(const Press&) override { press(); }
  void held(const Press& press) override;
  void released(const Press& press) override;
  void tapped(const Press&) override { click(); }
  void hovered(bool on) override { on ? hoverOver() : hoverOut(); }
  void selected(bool on) override { on ? select() : deselect(); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<EventTrigger>(*this); }

 private:
  bool out_ = false;
};
