#pragma once
#include "engine/scene/SceneObject.h"

namespace btl {

// Zooms the background and the stage together, the faster the higher the battle's speed.
//
//   Util::ZoomIn(attacker->position(), 1.1f, 0.3f);
//   Util::ZoomOut(0.3f);
struct Util {
  static void ZoomIn(float scaleEnd, float sec);
  static void ZoomIn(Vec3 endPos, float scaleEnd, float sec);
  static void ZoomOut(float sec);

  static constexpr Color IntToColor(int rgb) {
    const auto part = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
    return {part(16), part(8), part(0), 1};
  }
};

}  // namespace btl
