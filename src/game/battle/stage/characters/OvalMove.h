#pragma once
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace btl {

// Flies its object along half an ellipse, in half a second of game time.
//
//   trail->add<OvalMove>()->StartMove(placeOfTheIcon);
class OvalMove : public Component {
 public:
  static constexpr float TERM = 0.5f, BTL_ATK_EFF_CURVE_H = 0.4f;

  void StartMove(Vec2 destination);  // in the world's space
  bool IsEnd() const { return flown_ >= TERM; }

  void update() override;

 private:
  Vec2 start_, destination_;
  float flown_ = TERM;
};

}  // namespace btl
