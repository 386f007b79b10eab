/*
 * Moves a label by a clock of its own: up and down again within 0.15 s, then at rest until
 * startFinish sets the clock back to zero, after which it fades, sinks and destroys its object at
 * 1.5 s.
 */
#include "game/developer/DebugLog.h"

#include "engine/base/Clock.h"

namespace {

constexpr float height = 36;

}  // namespace

void DebugLog::startFinish() {
  isDestroy_ = true;
  time_ = 0;
}

void DebugLog::update() {
  isDestroy_ ? sink() : hop();
  time_ += Clock::get().frameTime();
}

void DebugLog::hop() {
  constexpr float top = 0.1f, end = 0.15f;
  isFinish = time_ >= end;
  // Rises to 1 at 0.1 s and falls back to 0 at 0.15 s: both 0.05 s and 0.125 s give 0.5, a height
  // of 18.
  const float y = time_ < top ? time_ / top : isFinish ? 0 : 1 - (time_ - top) / (end - top);
  label_->object()->setPosition({0, height * y});
}

void DebugLog::sink() {
  constexpr float still = 0.25f, end = 1.5f;
  if (time_ >= end) return object()->destroy();
  const Color color = label_->color();
  label_->setColor({color.r, color.g, color.b, 1 - time_ / end});
  if (time_ >= still) label_->object()->setPosition({0, -(time_ - still) * height});
}
