/*
 * Passes the toolkit button's clicks and long taps on to callbacks, the clicks only when
 * bsExclusiveOnClickMan lets them through.
 */
#include "ui/widgets/UICommonButton.h"

#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

void call(UICommonButton::OnTap callback) {  // a copy: it may be replaced while it runs
  if (callback) callback();
}

}  // namespace

void UICommonButton::wake() {
  button()->click.subscribe(this, [this] {
    if (bsExclusiveOnClickMan::CanOnClick()) OnTapButton();
  });
  UIBase::wake();
}

void UICommonButton::SetCallbackLongTap(OnTap tap) {
  longTap_ = std::move(tap);
  // Dropped first, so that setting it twice leaves one subscription. With none, a long press
  // counts as a tap again.
  longTaps_.drop();
  if (longTap_) longTaps_ = button()->longTap.subscribe([self = Ref(this)] { self->OnLongTapButton(); });
}

bool UICommonButton::isEnabled() const {
  const auto found = object()->get<UIButtonEx>();
  return found && found->isEnabled();
}

void UICommonButton::OnTapButton() {
  call(tap_);
  tutorialTap();
}

void UICommonButton::OnLongTapButton() { call(longTap_); }
void UICommonButton::tutorialTap() const { call(tutorialTap_); }
