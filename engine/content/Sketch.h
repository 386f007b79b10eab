#pragma once
#include <vector>

#include "engine/content/Shape.h"
#include "engine/draw/Texture.h"

// A sheet on which shapes are drawn in software, one over the other. Its units are whatever the drawing
// likes: `height` of them from the bottom to the top.
class Sketch {
 public:
  Sketch(int pixelWidth, int pixelHeight, float height);

  float width() const { return width_; }
  float height() const { return height_; }
  Rect area() const { return {0, 0, width_, height_}; }

  void fill(const Shape& shape, Color color) { fill(shape, color, color); }
  void fill(const Shape& shape, Color top, Color bottom);  // from the top to the bottom of the shape
  void soft(const Shape& shape, float softness,
            Color color);  // fades away this far to both sides of its edge
  void edge(const Shape& shape, float width, Color color) { edge(shape, width, color, color); }
  void edge(const Shape& shape, float width, Color top, Color bottom);  // along its inside

  Image image() const;

 private:
  template <class Cover>
  void paint(const Shape& shape, float outside, float inside, Color top, Color bottom, Cover cover);

  int columns_, rows_;
  float width_, height_;
  float pixel_;                // units in one
  std::vector<Color> pixels_;  // the bottom row first, colours multiplied with their alpha
};

Color hue(float degrees, float saturation, float value);
inline Color lighter(Color c, float by) { return mix(c, Color{1, 1, 1, c.a}, by); }
inline Color darker(Color c, float by) { return mix(c, Color{0.03f, 0.02f, 0.10f, c.a}, by); }
