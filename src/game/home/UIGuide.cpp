#include "game/home/UIGuide.h"

#include "app/bsServerTime.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "engine/motion/TweenKinds.h"

namespace {

std::string messageNow() {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  const gdHomeMessage* best = nullptr;
  for (const gdHomeMessage& one : gdUserData::Home().HomeMessage)
    if (one.op_date <= now && now <= one.ed_date && (!best || one.priority > best->priority)) best = &one;
  return best ? best->message : "";
}

}  // namespace

UIGuide::UIGuide() {
  window_.bind(this, "window");
  label_.bind(this, "window/label");
}

void UIGuide::UpdateGuideList() {
  scrolling_.cancel();
  scrolling_ = run(scroll());
}

// A message hurries in, rests, and leaves so slowly that a long one can be read to its end.
Task<> UIGuide::scroll() {
  constexpr float coming = 0.6f, rest = 6, pace = 70;  // seconds; virtual pixels a second
  const Rect window = window_->window();
  for (;;) {
    label_->setText(messageNow());
    label_->object()->setPosition({window.right(), 0});
    tweenTo<TweenPosition>(label_->object(), {window.x, 0}, coming)->curve = Curve::EaseOut;
    co_await realSeconds(coming + rest);
    const float leaving = label_->width() / pace;
    tweenTo<TweenPosition>(label_->object(), {window.x - label_->width(), 0}, leaving)->curve = Curve::Linear;
    co_await realSeconds(leaving);
  }
}
