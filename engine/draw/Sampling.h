#pragma once
#include "engine/draw/Raster.h"

// A paint's picture between its pixels, for one row of the target at a time:
//
//   Stretched picture(paint, left, count);
//   for (int y = top; y < bottom; ++y)
//     if (const std::uint32_t* pixels = picture.row(y)) …
namespace raster {

constexpr int longestTurned = 256, longestStretched = 1024;  // so many pixels are taken at once

// However it is placed. `out` is filled up to a multiple of eight.
class Turned {
 public:
  explicit Turned(const Paint& paint);
  void row(std::uint32_t* out, int y, int left, int count) const;

 private:
  const Paint& paint_;
  Bitmap padded_;  // stands in for a picture of one row or column
  const Bitmap& picture_;
  std::ptrdiff_t ahead_;  // from a pixel of the picture to one that will be needed a few rows later
};

// Upright, which is much quicker: all rows take from the same columns, and two rows of the picture can be
// mixed as a whole first.
class Stretched {
 public:
  static bool suits(const Affine& map);

  Stretched(const Paint& paint, int left, int count);
  const std::uint32_t* row(int y);  // nothing where it is clear

 private:
  bool mixRows(int y);

  static constexpr int mostReduced = 2;  // beyond that most of what is mixed would go unused
  const Paint& paint_;
  int count_;          // a multiple of eight
  int first_, width_;  // the picture's columns that are used
  bool isClear_ = true;
  std::uint16_t columns_[longestStretched];  // counted from the first
  std::uint32_t fractions_[longestStretched];
  std::uint32_t mixed_[mostReduced * longestStretched + 16];
  std::uint32_t row_[longestStretched];
};

}  // namespace raster
