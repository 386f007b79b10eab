#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/draw/Image.h"

// Pixels as they are drawn: 0xAARRGGBB, the colours multiplied by alpha, the top row first. Scaling such
// pixels leaves no fringes around what is clear.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;

  Bitmap() = default;
  Bitmap(int w, int h) : width(w), height(h), pixels(static_cast<std::size_t>(w) * h) {}
  explicit Bitmap(const Image& image);
  Image image() const;
  void multiply();  // pixels that lie there as those of an image

  std::uint32_t* row(int y) { return pixels.data() + static_cast<std::size_t>(y) * width; }
  const std::uint32_t* row(int y) const { return pixels.data() + static_cast<std::size_t>(y) * width; }
};

// Whole pixels from the top left; right and bottom are the first ones outside.
struct Box {
  int left = 0, top = 0, right = 0, bottom = 0;
  int width() const { return right - left; }
  int height() const { return bottom - top; }
  bool empty() const { return left >= right || top >= bottom; }
  Box operator&(const Box& b) const {
    return {std::max(left, b.left), std::max(top, b.top), std::min(right, b.right),
            std::min(bottom, b.bottom)};
  }
  friend bool operator==(const Box&, const Box&) = default;
};
