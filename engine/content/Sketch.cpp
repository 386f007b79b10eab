/*
 * Draws shapes into a grid of floating-point colours and turns the grid into an 8-bit image. The
 * drawing methods differ in the function from distance to coverage that they hand to paint(),
 * which finds the pixels concerned and blends them. Each call lies over what earlier calls left,
 * so their order matters. Colours come in plain, are stored multiplied with their alpha, and are
 * divided by it again in image().
 */
#include "engine/content/Sketch.h"

#include <algorithm>

namespace {

// The new colour comes in plain, the stored ones are already multiplied. Alpha 0.5 over an opaque
// pixel gives 0.5 + 1 * 0.5 = 1; over an empty one it stays 0.5.
void blend(Color* from, const Color* end, Color color, float alpha) {
  const Color over{color.r * alpha, color.g * alpha, color.b * alpha, alpha};
  const float rest = 1 - alpha;
  for (; from != end; ++from)
    *from = {over.r + from->r * rest, over.g + from->g * rest, over.b + from->b * rest,
             over.a + from->a * rest};
}

}  // namespace

Sketch::Sketch(int pixelWidth, int pixelHeight, float height)
    : columns_(pixelWidth),
      rows_(pixelHeight),
      width_(height * static_cast<float>(pixelWidth) / static_cast<float>(pixelHeight)),
      height_(height),
      pixel_(height / static_cast<float>(pixelHeight)),
      pixels_(static_cast<std::size_t>(pixelWidth * pixelHeight), Color{0, 0, 0, 0}) {}

// `cover` says how much of a pixel is covered at a distance from the edge: nothing beyond `outside`, and
// always the same deeper than `inside`. So whole runs of pixels need to ask for their distance only once.
template <class Cover>
void Sketch::paint(const Shape& shape, float outside, float inside, Color top, Color bottom, Cover cover) {
  const Rect& area = shape.bounds;
  const auto clip = [this](float at, int count) {
    return static_cast<int>(std::clamp(at / pixel_, 0.f, static_cast<float>(count)));
  };
  // The cast rounds down, so the far sides get one more pixel to take in the one they cut through.
  // Held to the sheet, a shape beside it leaves an empty range.
  const int left = clip(area.x - outside, columns_), right = clip(area.right() + outside + pixel_, columns_);
  const int low = clip(area.y - outside, rows_), high = clip(area.top() + outside + pixel_, rows_);
  for (int row = low; row < high; ++row) {
    const float y = (static_cast<float>(row) + 0.5f) * pixel_;
    const float t = area.height <= 0 ? 0 : std::clamp((y - area.y) / area.height, 0.f, 1.f);
    const Color color = mix(bottom, top, t);
    Color* line = &pixels_[static_cast<std::size_t>(row * columns_)];
    for (int column = left; column < right;) {
      const float distance = shape.distance({(static_cast<float>(column) + 0.5f) * pixel_, y});
      // Moving one unit changes the distance by one at most. If a pixel is 5.5 pixels beyond the
      // limit, the next 5 are beyond it too. A shape that overstated its distance would lose
      // pixels here.
      const float same = std::max(distance - outside, -distance - inside) / pixel_;
      // The 1 makes the loop advance even where nothing can be skipped, and the upper limit keeps
      // the cast within an int.
      const int end = std::min(right, column + 1 + static_cast<int>(std::clamp(same, 0.f, 1e6f)));
      const float alpha = distance > outside ? 0 : std::clamp(cover(distance), 0.f, 1.f) * color.a;
      if (alpha > 0) blend(line + column, line + end, color, alpha);
      column = end;
    }
  }
}

void Sketch::fill(const Shape& shape, Color top, Color bottom) {
  // Half covered on the edge itself, fully from half a pixel inside, not at all from half a pixel
  // outside.
  paint(shape, pixel_, pixel_, top, bottom, [this](float distance) { return 0.5f - distance / pixel_; });
}

void Sketch::soft(const Shape& shape, float softness, Color color) {
  paint(shape, softness, softness, color, color, [softness](float distance) {
    const float t = std::clamp(0.5f - distance / (2 * softness), 0.f, 1.f);
    return t * t * (3 - 2 * t);
  });
}

void Sketch::edge(const Shape& shape, float width, Color top, Color bottom) {
  paint(shape, pixel_, width + pixel_, top, bottom, [this, width](float distance) {
    // The lower of two ramps: one at the shape's edge, one `width` further in that falls towards
    // the middle. Deep inside it is negative, which paint() takes as 0.
    return std::min(0.5f - distance / pixel_, 0.5f + (distance + width) / pixel_);
  });
}

Image Sketch::image() const {
  Image image{columns_, rows_, std::vector<std::uint8_t>(pixels_.size() * 4)};
  std::uint8_t* out = image.pixels.data();
  // Rows are stored from the bottom but written from the top.
  for (int row = rows_; row-- > 0;)
    for (int column = 0; column < columns_; ++column) {
      const Color& c = pixels_[static_cast<std::size_t>(row * columns_ + column)];
      for (float channel : {c.r, c.g, c.b})
        *out++ = static_cast<std::uint8_t>(std::clamp(c.a > 0 ? channel / c.a : 0, 0.f, 1.f) * 255 + 0.5f);
      *out++ = static_cast<std::uint8_t>(std::clamp(c.a, 0.f, 1.f) * 255 + 0.5f);
    }
  return image;
}

// Channels differ only in where they start on a circle of six parts. At 0 degrees k is 5, 3 and 1,
// so red keeps the full value and the others lose the saturation's share; at 120 it is green.
Color hue(float degrees, float saturation, float value) {
  const auto channel = [&](float n) {
    const float k = std::fmod(n + degrees / 60, 6.f);
    return value - value * saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f);
  };
  return {channel(5), channel(3), channel(1), 1};
}
