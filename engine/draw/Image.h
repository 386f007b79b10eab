#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

// Pixels in memory: four bytes each (red, green, blue, alpha, not premultiplied), the top row first.
struct Image {
  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;
  std::string notes;  // about the picture, such as where its cells lie; a PNG file keeps them

  static Result<Image> decode(ByteView png);
  Bytes encode() const;  // as PNG; nothing for an empty picture
};
