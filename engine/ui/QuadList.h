#pragma once
#include <vector>

#include "engine/draw/Canvas.h"

// Quads that can't take the canvas' fast road: turned, slanted or of changing colour. Kept between frames, it
// needs no new memory.
class QuadList {
 public:
  void clear() {
    vertices_.clear();
    indices_.clear();
  }
  // Corners from the bottom left, counter-clockwise. `part` is in the texture's pixels from its top left
  // corner.
  void add(const Vec2 (&corners)[4], const Texture* texture, const Rect& part, Color bottom, Color top);
  void draw(Canvas& canvas, const Texture* texture) const {
    if (!vertices_.empty()) canvas.triangles(texture, vertices_, indices_);
  }

  std::vector<Vertex>& vertices() { return vertices_; }
  std::vector<int>& indices() { return indices_; }

 private:
  std::vector<Vertex> vertices_;
  std::vector<int> indices_;
};
