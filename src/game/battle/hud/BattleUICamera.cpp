/*
 * Blends position and scale from their present values to a goal that is read anew in each frame,
 * so a moving target is met where it is.
 */
#include "game/battle/hud/BattleUICamera.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/ui/Camera.h"

namespace btl {

void BattleUICamera::wake() {
  orgPos_ = object()->worldPosition();
  homeHeight_ = object()->get<Camera>()->viewHeight;
}

void BattleUICamera::ZoomIn(Vec3 posEnd, float scaleEnd, float sec) {
  posEnd_ = posEnd;
  ZoomIn({}, {}, scaleEnd, sec);
}

void BattleUICamera::ZoomIn(Targets targets, Vec3 offset, float scaleEnd, float sec) {
  targets_ = targets;
  offset_ = offset;
  scaleStart_ = scale_;
  scaleEnd_ = scaleEnd;
  posStart_ = object()->worldPosition();
  time_ = 0;
  term_ = sec;
  isZooming_ = true;
}

Vec2 BattleUICamera::goal() const {
  const auto& [first, second] = targets_;
  if (!first) return posEnd_.xy();
  return (first->worldPosition().xy() + (second ? second : first)->worldPosition().xy()) / 2;
}

void BattleUICamera::update() {
  if (!isZooming_) return;
  // A term of zero or less jumps to the end at once and avoids the division.
  time_ = term_ > 0 ? std::min(time_ + Clock::get().frameTime() / term_, 1.f) : 1;
  scale_ = mix(scaleStart_, scaleEnd_, time_);
  const Vec2 end = goal();
  // The limit comes before the offset: a goal at x 300 stops at 220, and an offset of 30 then
  // shows 250.
  const Vec2 at{std::clamp(mix(posStart_.x, end.x, time_), -MAX_X, MAX_X), mix(posStart_.y, end.y, time_)};
  object()->setWorldPosition({at + offset_.xy(), orgPos_.z});
  // A scale of 2 halves the visible height.
  object()->get<Camera>()->viewHeight = homeHeight_ / scale_;
  isZooming_ = time_ < 1 || targets_[0];
}

}  // namespace btl
