/*
 * Turns images, whose colours stand apart from their alpha with red in the first byte, into pixels
 * ready for drawing, and back. The way in copies the bytes unchanged and then converts them where
 * they lie, eight pixels at a time.
 */
#include "engine/draw/Bitmap.h"

#include "engine/draw/Pixels.h"

namespace raster {
namespace {

// Up to eight pixels of an image, where red comes first and no colour is multiplied.
INLINED void convert(std::uint32_t* some, std::size_t count) {
  Eight pixels{};
  std::memcpy(&pixels, some, count * sizeof *some);
  const Eight alpha = pixels >> 24;
  // Red and blue change places, and alpha starts as 255 so that the multiplication leaves the true
  // alpha there: 0x800000ff, half clear red, becomes 0xffff0000 and then 0x80800000.
  const Eight solid = 0xff000000 | (pixels & 255) << 16 | (pixels & 0xff00) | (pixels >> 16 & 255);
  pixels = times(solid, (Channels)(alpha | alpha << 16));
  std::memcpy(some, &pixels, count * sizeof *some);
}

}  // namespace
}  // namespace raster

Bitmap::Bitmap(const Image& image) : Bitmap(image.width, image.height) {
  std::copy_n(image.pixels.data(), std::min(pixels.size() * 4, image.pixels.size()),
              reinterpret_cast<std::uint8_t*>(pixels.data()));
  multiply();
}

void Bitmap::multiply() {
  raster::onWidestRegisters([count = pixels.size(), all = pixels.data()] {
    std::size_t at = 0;
    for (; at + 8 <= count; at += 8) raster::convert(all + at, 8);
    if (at < count) raster::convert(all + at, count - at);
  });
}

Image Bitmap::image() const {
  Image image{width, height, std::vector<std::uint8_t>(pixels.size() * 4)};
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const std::uint32_t pixel = pixels[i], alpha = pixel >> 24;
    const auto channel = [&](int shift) {
      // Divides to the nearest: 64 at alpha 128 gives (16320 + 64) / 128 = 128. A colour above its
      // alpha stops at 255.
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
