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
  scaleStart_ = scale_;
  scaleEnd_ = scaleEnd;
  posStart_ = object()->worldPosition();
  time_ = 0;
  term_ = sec;
  isZooming_ = true;
}

void BattleUICamera::update() {
  if (!isZooming_) return;
  time_ = term_ > 0 ? std::min(time_ + Clock::get().frameTime() / term_, 1.f) : 1;
  scale_ = mix(scaleStart_, scaleEnd_, time_);
  const Vec2 at{std::clamp(mix(posStart_.x, posEnd_.x, time_), -MAX_X, MAX_X),
                mix(posStart_.y, posEnd_.y, time_)};
  object()->setWorldPosition({at, orgPos_.z});
  object()->get<Camera>()->viewHeight = homeHeight_ / scale_;
  isZooming_ = time_ < 1;
}

}  // namespace btl
