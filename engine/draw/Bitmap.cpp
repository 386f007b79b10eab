#include "engine/draw/Bitmap.h"

Bitmap::Bitmap(const Image& image) : Bitmap(image.width, image.height) {
  const std::size_t count = std::min(pixels.size(), image.pixels.size() / 4);
  for (std::size_t i = 0; i < count; ++i) {
    const std::uint8_t* from = &image.pixels[i * 4];
    const std::uint32_t alpha = from[3];
    const auto times = [&](std::uint32_t channel) { return (channel * alpha + 127) / 255; };
    pixels[i] = alpha << 24 | times(from[0]) << 16 | times(from[1]) << 8 | times(from[2]);
  }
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
