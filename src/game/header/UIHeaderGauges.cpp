/*
 * Shows stamina and battle points in the header and lets the count and the time to the next point
 * take turns. On each update the base class takes the points from its subclass, has them drawn if
 * they changed, and decides about the switch. The subclasses bind their labels and round the time
 * to whole seconds, so a redraw comes at most once a second unless the points change.
 */
#include "game/header/UIHeaderGauges.h"

#include <algorithm>
#include <cmath>

#include "data/gdUserData.h"
#include "engine/base/Format.h"

namespace {
constexpr double intervalTime = 10;
}

void UIHeaderGauge::OnAwake() {
  tm_ = object()->getOrAdd<UITweenManager>();
  tm_->InitFromObject(object());
  timer = Clock::get().realTime() + intervalTime;
}

void UIHeaderGauge::OnUpdate() {
  const Points now = points();
  if (!shown_ || now.now != shown_->now || now.max != shown_->max || now.next != shown_->next) show(now);
  shown_ = now;
  // A full gauge switches back to the count at once and then stays there; otherwise the two change
  // places every intervalTime seconds.
  if (now.now >= now.max ? !normalMode : Clock::get().realTime() > timer) switchDisplay();
}

void UIHeaderGauge::switchDisplay() {
  normalMode = !normalMode;
  // The groups follow from firstGroup_: with 1, the count fades in with group 4 and the time fades
  // out with group 2.
  tm_->playOnce(firstGroup_ + (normalMode ? fadeIn01 : fadeOut01));
  tm_->playOnce(firstGroup_ + (normalMode ? fadeOut02 : fadeIn02));
  timer = Clock::get().realTime() + intervalTime;
}

// ---- stamina: its countdown ends with 0:01

UIHeaderStamina::UIHeaderStamina() : UIHeaderGauge(1) {
  sliderGauge_.bind(this, "pt_bar");
  labelNum_.bind(this, "pt_bar/label_number");
  limitTime_.bind(this, "label_s-pt_ato/label_s-pt_time");
}

UIHeaderGauge::Points UIHeaderStamina::points() const {
  const Points exact = gdUserData::General().StaminaNow();
  // Rounded up, so 0.4 seconds left still read 0:01.
  return {std::min(exact.now, 999u), std::min(exact.max, 999u), std::ceil(exact.next)};
}

void UIHeaderStamina::show(const Points& points) {
  const int left = static_cast<int>(points.next);
  labelNum_->setText(formatText("{0}/{1}", points.now, points.max));
  limitTime_->setText(formatText("{0}:{1:D2}", left / 60 % 60, left % 60));
  // The division is reached only when now is below max, so max is not 0 there.
  sliderGauge_->setValue(points.now < points.max ? static_cast<float>(points.now) / points.max : 1);
}

// ---- battle points: theirs ends with 0:00:00

UIHeaderBP::UIHeaderBP() : UIHeaderGauge(5) {
  labelNum_.bind(this, "label_number");
  fgList.bind(this, "pt_fg/fg_{0:D2}");
  limitTime_.bind(this, "label_e-pt_ato (1)/label_e-pt_time");
}

UIHeaderGauge::Points UIHeaderBP::points() const {
  const Points exact = gdUserData::General().BpNow();
  return {exact.now, exact.max, std::floor(exact.next)};
}

void UIHeaderBP::show(const Points& points) {
  const int left = static_cast<int>(points.next);
  labelNum_->setText(formatText("{0}/{1}", points.now, points.max));
  limitTime_->setText(formatText("{0}:{1:D2}:{2:D2}", left / 3600, left / 60 % 60, left % 60));
  for (std::uint32_t i = 0; i < fgList.size(); ++i) fgList[i]->setActive(i < points.now);
}
