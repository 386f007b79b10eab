/*
 * Collects quads as vertices and indices, two triangles each, to be drawn in one call.
 */
#include "engine/ui/QuadList.h"

void QuadList::add(const Vec2 (&corners)[4], const Texture* texture, const Rect& part, Color bottom,
                   Color top) {
  const float width = texture ? static_cast<float>(texture->width()) : 1;
  const float height = texture ? static_cast<float>(texture->height()) : 1;
  const float left = part.x / width, right = part.right() / width;
  // In a texture 10 high, a part with y 2 and height 3 gets high 0.8 and low 0.5.
  const float high = 1 - part.y / height, low = 1 - part.top() / height;  // rows count from the top
  const int first = static_cast<int>(vertices_.size());
  vertices_.push_back({corners[0], {left, low}, bottom});
  vertices_.push_back({corners[1], {right, low}, bottom});
  vertices_.push_back({corners[2], {right, high}, top});
  vertices_.push_back({corners[3], {left, high}, top});
  // Shifted by the vertices already there.
  for (int corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
}
