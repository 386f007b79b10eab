/*
 * Moves its object by game time from where it stands to a destination, along an arc whose angle
 * runs from 0 to pi.
 */
#include "game/battle/stage/characters/OvalMove.h"

#include <numbers>

#include "engine/scene/SceneObject.h"

namespace btl {

void OvalMove::StartMove(Vec2 destination) {
  start_ = object()->worldPosition().xy();
  destination_ = destination;
  // Without a distance the flight counts as ended at once.
  flown_ = start_ == destination ? TERM : 0;
}

void OvalMove::update() {
  if (IsEnd()) return;
  flown_ += Clock::get().frameTime();
  const float angle = flown_ / TERM * std::numbers::pi_v<float>;
  const Vec2 along = (start_ - destination_) / 2;
  // The curve bulges upward, whichever way the flight goes.
  const Vec2 across = Vec2{-along.y, along.x} * (along.x < 0 ? -BTL_ATK_EFF_CURVE_H : BTL_ATK_EFF_CURVE_H);
  // The cosine leads from the start (1) to the destination (-1). From x 100 to 0 on one height,
  // the sine lifts the middle by 20.
  const Vec2 place = destination_ + along + along * std::cos(angle) + across * std::sin(angle);
  object()->setWorldPosition({IsEnd() ? destination_ : place, object()->worldZ()});
}

}  // namespace btl
