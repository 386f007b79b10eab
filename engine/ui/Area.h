#pragma once
#include <algorithm>
#include <optional>
#include <span>
#include <string_view>

#include "engine/base/Geometry.h"

// The smallest upright rectangle around `area`, seen from the space that `place` leads to.
inline Rect boundsOf(const Affine& place, const Rect& area) {
  const float x1 = place.xx * area.x, x2 = place.xx * area.right();
  const float x3 = place.xy * area.y, x4 = place.xy * area.top();
  const float y1 = place.yx * area.x, y2 = place.yx * area.right();
  const float y3 = place.yy * area.y, y4 = place.yy * area.top();
  const float left = std::min(x1, x2) + std::min(x3, x4), right = std::max(x1, x2) + std::max(x3, x4);
  const float bottom = std::min(y1, y2) + std::min(y3, y4), top = std::max(y1, y2) + std::max(y3, y4);
  return {left + place.dx, bottom + place.dy, right - left, top - bottom};
}

// What two rectangles share; without width or height when they don't touch.
inline Rect overlap(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x),
          std::max(0.f, std::min(a.top(), b.top()) - y)};
}

// Makes `all` hold one more rectangle.
inline void include(std::optional<Rect>& all, const Rect& one) {
  const Rect old = all.value_or(one);
  const float x = std::min(old.x, one.x), y = std::min(old.y, one.y);
  all = {x, y, std::max(old.right(), one.right()) - x, std::max(old.top(), one.top()) - y};
}

inline bool isEmpty(const Rect& area) { return area.width <= 0 || area.height <= 0; }
