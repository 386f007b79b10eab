#pragma once
#include "engine/base/Event.h"
#include "engine/touch/Touchable.h"
#include "engine/ui/Widget.h"

// On or off, changed by a tap or by code. Of a group only one is on.
class Toggle : public Touchable {
 public:
  using Inert = Toggle;
  static const ComponentKind kind;

  Event<bool> changed;  // only when the value has changed, whoever did it

  // 0: none. Toggles of one number belong together when they are shown on the same layer; while their window
  // is hidden, when they stand in it.
  int group = 0;
  bool canBeNone = false;  // a tap on the one that is on turns it off

  bool value() const { return value_; }
  void setValue(bool on) { set(on, true); }
  void setSilently(bool on) { set(on, false); }  // nobody is told, nor of others that go off

  Link<Widget> mark{"checkmark"};  // shown while it is on

  void wake() override;
  void tapped(const Press&) override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<Toggle>(*this); }

 private:
  void set(bool on, bool tell);
  void turnOthersOff(bool tell);
  void showMark();

  bool value_ = false;
};
