#include "engine/draw/Bitmap.h"

#include "engine/draw/Pixels.h"

namespace raster {
namespace {

// Up to eight pixels of an image, where red comes first and no colour is multiplied.
INLINED void convert(std::uint32_t* to, const std::uint8_t* from, std::size_t count) {
  Eight pixels{};
  std::memcpy(&pixels, from, count * sizeof *to);
  const Eight alpha = pixels >> 24;
  const Eight solid = 0xff000000 | (pixels & 255) << 16 | (pixels & 0xff00) | (pixels >> 16 & 255);
  pixels = times(solid, (Channels)(alpha | alpha << 16));
  std::memcpy(to, &pixels, count * sizeof *to);
}

}  // namespace
}  // namespace raster

Bitmap::Bitmap(const Image& image) : Bitmap(image.width, image.height) {
  const std::size_t count = std::min(pixels.size(), image.pixels.size() / 4);
  raster::onWidestRegisters([count, to = pixels.data(), from = image.pixels.data()] {
    std::size_t at = 0;
    for (; at + 8 <= count; at += 8) raster::convert(to + at, from + at * 4, 8);
    if (at < count) raster::convert(to + at, from + at * 4, count - at);
  });
}

Image Bitmap::image() const {
  Image image{width, height, std::vector<std::uint8_t>(pixels.size() * 4)};
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const std::uint32_t pixel = pixels[i], alpha = pixel >> 24;
    const auto channel = [&](int shift) {
      const std::uint32_t value = pixel >> shift & 255;
      return static_cast<std::uint8_t>(
          alpha == 0 ? 0 : std::min<std::uint32_t>((value * 255 + alpha / 2) / alpha, 255));
    };
    std::uint8_t* to = &image.pixels[i * 4];
    to[0] = channel(16);
    to[1] = channel(8);
    to[2] = channel(0);
    to[3] = static_cast<std::uint8_t>(alpha);
  }
  return image;
}
