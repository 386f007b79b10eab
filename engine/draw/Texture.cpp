#include "engine/draw/Texture.h"

#include "engine/draw/Card.h"

Texture::Texture(Bitmap pixels) : width_(pixels.width), height_(pixels.height), pixels_(std::move(pixels)) {}

Texture::~Texture() {
  if (held_.card) held_.card->release(*this);
}

TexturePtr Texture::from(const Image& image) {
  TexturePtr texture(new Texture(Bitmap(image)));
  texture->notes_ = image.notes;
  return texture;
}

TexturePtr Texture::target(int width, int height) {
  return TexturePtr(new Texture(Bitmap(std::max(width, 1), std::max(height, 1))));
}

void Texture::update(const Image& image, int left, int top) {
  silhouette_.reset();
  const Bitmap fresh(image);
  const Box area = Box{left, top, left + fresh.width, top + fresh.height} & Box{0, 0, width_, height_};
  if (area.empty()) return;
  if (held_.card)
    return held_.card->update(*this, area, fresh.row(area.top - top) + (area.left - left), fresh.width);
  if (pixels_.pixels.empty()) return;
  for (int y = area.top; y < area.bottom; ++y)
    std::copy_n(fresh.row(y - top) + (area.left - left), area.width(), pixels_.row(y) + area.left);
}

Image Texture::read() const { return held_.card ? held_.card->read(*this).image() : pixels_.image(); }

const Texture& Texture::silhouette() const {
  if (!silhouette_) {
    Bitmap white = held_.card ? held_.card->read(*this) : pixels_;
    for (std::uint32_t& pixel : white.pixels) pixel = (pixel >> 24) * 0x01010101u;
    silhouette_.reset(new Texture(std::move(white)));
  }
  return *silhouette_;
}
