/*
 * Shows a level with its bar and counts a gain up into it. `Show` comes first, as it sets the
 * level, the start and the needs that `StartCountUp` gives to the counter. From then on `OnUpdate`
 * copies the counter's state to the widgets each frame, and the counter's callback raises the
 * level, until it finishes or `SetFinalForm` ends it.
 */
#include "ui/widgets/UILevelGauge.h"

UILevelGauge::UILevelGauge() {
  lv_.bind(this, "value");
  gage_.bind(this, "gage");
}

void UILevelGauge::OnAwake() {
  tm_ = object()->getOrAdd<UITweenManager>();
  tm_->InitFromObject(object());
}

void UILevelGauge::Show(int level, std::uint64_t exp, std::vector<std::uint64_t> needs) {
  level_ = level;
  needs_ = std::move(needs);
  isCountUp_ = lvWasUp_ = false;
  show(exp, needs_.empty() ? 0 : needs_[0]);
}

void UILevelGauge::StartCountUp(std::uint64_t gain, float seconds) {
  if (!isActiveAndEnabled() || needs_.empty() || needs_[0] == 0) return;
  counter_ = {};
  counter_.SetRankUpCallback([this] {
    ++level_;
    lvWasUp_ = true;
  });
  counter_.SetFullChargeCallback([this] { tm_->playOnce(FullCharge); });
  // Counted from the level given to `Show`, which is 0 here; past the end the need is 0.
  const auto need = [this](std::uint32_t level) { return level < needs_.size() ? needs_[level] : 0; };
  counter_.StartCount(gain, need, seconds, exp_);
  isCountUp_ = true;
}

void UILevelGauge::OnUpdate() {
  if (!isCountUp_) return;
  counter_.UpdateCount();
  showCount();
}

void UILevelGauge::SetFinalForm() {
  if (!isCountUp_) return;
  counter_.SetFinalForm();
  showCount();
}

void UILevelGauge::showCount() {
  isCountUp_ = !counter_.IsFinish;
  // The highest level has no bar for the counter to go on to.
  if (!isCountUp_ && counter_.NowCount == counter_.NowMax && needs_.back() == 0) ++level_, lvWasUp_ = true;
  show(counter_.NowCount, counter_.NowMax);
}

void UILevelGauge::show(std::uint64_t exp, std::uint64_t need) {
  exp_ = exp;
  lv_->setText(std::to_string(level_));
  // 30 of 120 gives 0.25. A need of 0 never gets to the division and shows a full bar.
  gage_->setValue(exp < need ? static_cast<float>(exp) / static_cast<float>(need) : 1);
}

void UILevelGauge::StartLvUp() {
  if (lvWasUp_) tm_->playOnce(LevelUp);
}
