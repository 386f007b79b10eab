#pragma once
#include <optional>

#include "engine/base/Geometry.h"

struct bsCollide {
  struct Ray {
    Vec3 origin, direction;
  };

  // Where the ray's line meets the plane, also behind its origin. From the plane's back only a double-sided
  // one is hit.
  static std::optional<Vec3> IsCollideToPlane(Ray ray, Vec3 planePos, Vec3 planeNormal, bool isDoubleSide) {
    const auto along = [n = planeNormal](Vec3 v) { return n.x * v.x + n.y * v.y + n.z * v.z; };
    const float pace = along(ray.direction), distance = along(planePos - ray.origin);
    if (pace == 0 || (distance > 0 && !isDoubleSide)) return {};
    return ray.origin + ray.direction * (distance / pace);
  }
};
