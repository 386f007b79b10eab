#pragma once
#include <array>

#include "engine/scene/SceneObject.h"

namespace btl {

// Zooms and pans the camera of its object. The stage calls `Util`, which keeps both its cameras in step.
class BattleUICamera : public Component {
 public:
  using Targets = std::array<Ref<SceneObject>, 2>;
  static constexpr float MAX_X = 220;

  void ZoomIn(float scaleEnd, float sec) { ZoomIn(posEnd_, scaleEnd, sec); }  // towards the last goal
  void ZoomIn(Vec3 posEnd, float scaleEnd, float sec);
  // Follows the first, or the middle of both, until the next zoom.
  void ZoomIn(Targets targets, Vec3 offset, float scaleEnd, float sec);
  void ZoomOut(float sec) { ZoomIn(orgPos_, 1, sec); }

  void wake() override;
  void update() override;

 private:
  Vec2 goal() const;

  float homeHeight_ = 0;
  float scale_ = 1, scaleStart_ = 1, scaleEnd_ = 1;
  float time_ = 0, term_ = 0;
  Vec3 orgPos_, posStart_, posEnd_, offset_;
  Targets targets_;
  bool isZooming_ = false;
};

}  // namespace btl
