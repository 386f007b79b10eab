/*
 * Plays a header's opening and closing groups of tweens. Each direction first drops the other's
 * completion and stops its tweens, so a close that was overtaken can't hide the header again.
 */
#include "ui/view/UIHeader.h"

void UIHeader::OnAwake() {
  tm_ = object()->getOrAdd<UITweenManager>();
  tm_->InitFromObject(object());
  tm_->SetDelay(open_, 0.1f);
}

void UIHeader::Open() {
  SetActive(true);
  tm_->Queue.ClearCompletion(close_);  // it may still be on its way out
  tm_->each(close_, [](Tween& tween) { tween.stop(); });
  isOpen_ = true;
  tm_->playOnce(open_, [this] { opened(); });
}

void UIHeader::Close() {
  if (!std::exchange(isOpen_, false)) return;
  tm_->Queue.ClearCompletion(open_);
  tm_->each(open_, [](Tween& tween) { tween.stop(); });
  closing();
  tm_->playOnce(close_, [this] { SetActive(false); });
}
