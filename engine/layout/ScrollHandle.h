/*
 * Forwards each touch call to the linked view, but only while that view is there and switched on;
 * otherwise it claims nothing and ignores the rest.
 */
#pragma once
#include "engine/layout/UIScrollViewEx.h"
#include "engine/touch/Touchable.h"

// Hands drags on its object to a scroll view that it doesn't stand in.
class ScrollHandle : public Touchable {
 public:
  static const ComponentKind kind;

  Link<UIScrollViewEx> view;

  bool claims(const Press& press) override { return takes() && view.from(*this)->claims(press); }
  void dragged(const Press& press) override {
    if (takes()) view.from(*this)->dragged(press);
  }
  void dropped(const Press& press) override {
    if (takes()) view.from(*this)->dropped(press);
  }
  void scrolled(Vec2 steps) override {
    if (takes()) view.from(*this)->scrolled(steps);
  }
  std::unique_ptr<Component> copy() const override { return std::make_unique<ScrollHandle>(*this); }

 private:
  // Looked up anew on each call, since the view may be switched off in the middle of a drag.
  bool takes() {
    const auto target = view.from(*this);
    return target && target->isActiveAndEnabled();
  }
};
