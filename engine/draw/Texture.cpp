/*
 * Holds a picture's pixels in memory or leaves them to a graphics card, and takes in pictures that
 * are drawn by jobs. Those queue in late_, together with the box that they cover. isWhole() takes
 * over what is done, in the order of the queue, and tells whether a part still waits. finish()
 * waits for the whole queue, which read() and an update with a plain image do first.
 */
#include "engine/draw/Texture.h"

#include "engine/base/Workers.h"
#include "engine/draw/Card.h"
#include "engine/draw/LatePicture.h"

struct Texture::Late {
  Box area;
  Job<Bitmap> pixels;
};

Texture::Texture(int width, int height) : width_(width), height_(height) {}

Texture::~Texture() {
  if (held_.card) held_.card->release(*this);
}

TexturePtr Texture::from(const Image& image) {
  TexturePtr texture(new Texture(image.width, image.height));
  texture->pixels_ = Bitmap(image);
  texture->notes_ = image.notes;
  return texture;
}

TexturePtr Texture::from(LatePicture picture) {
  TexturePtr texture(new Texture(picture.width, picture.height));
  // Taken out before update() gets the rest of the picture, which is moved from after that.
  texture->notes_ = std::move(picture.notes);
  texture->update(std::move(picture), 0, 0);
  return texture;
}

TexturePtr Texture::target(int width, int height) {
  TexturePtr texture(new Texture(std::max(width, 1), std::max(height, 1)));
  texture->pixels_ = Bitmap(texture->width(), texture->height());
  return texture;
}

void Texture::update(LatePicture picture, int left, int top) {
  late_.push_back({{left, top, left + picture.width, top + picture.height}, Job(std::move(picture.draw))});
}

void Texture::update(const Image& image, int left, int top) {
  // Earlier late pictures go in first; taken later, they would cover this newer one.
  finish();
  put(Bitmap(image), left, top);
}

void Texture::put(const Bitmap& fresh, int left, int top) const {
  silhouette_.reset();
  // What hangs over the edges is cut off, and the source starts further in by as much: ten columns
  // put at left -3 are read from their column 3 on and fill columns 0 to 6.
  const Box area = Box{left, top, left + fresh.width, top + fresh.height} & Box{0, 0, width_, height_};
  if (area.empty()) return;
  if (held_.card)
    return held_.card->update(*this, area, fresh.row(area.top - top) + (area.left - left), fresh.width);
  if (pixels_.pixels.empty()) return;
  for (int y = area.top; y < area.bottom; ++y)
    std::copy_n(fresh.row(y - top) + (area.left - left), area.width(), pixels_.row(y) + area.left);
}

bool Texture::isWhole(const Box& part) const {
  bool isWhole = true, isGroundMissing = false;
  std::erase_if(late_, [&](const Late& one) {
    const bool isWanted = !(one.area & part).empty(), isAll = one.area == Box{0, 0, width_, height_};
    if (!isGroundMissing && (isWanted ? one.pixels.isReady() : one.pixels.isMade())) {
      Bitmap fresh = one.pixels.take();
      if (isAll && !held_.card && fresh.width == width_ && fresh.height == height_)
        pixels_ = std::move(fresh);
      else
        put(fresh, one.area.left, one.area.top);
      return true;
    }
    isWhole = isWhole && !isWanted;
    // A late picture that covers the whole texture would wipe out what was put there before it, so
    // those behind it in the queue stay, even if they are done.
    isGroundMissing |= isAll;  // what lies on it has to wait
    return false;
  });
  return isWhole;
}

void Texture::finish() const {
  for (const Late& one : late_) one.pixels.finish();
  isWhole({0, 0, width_, height_});
}

Image Texture::read() const {
  finish();
  return held_.card ? held_.card->read(*this).image() : pixels_.image();
}

const Texture& Texture::silhouette() const {
  if (!silhouette_) {
    silhouette_.reset(new Texture(width_, height_));
    silhouette_->pixels_ = held_.card ? held_.card->read(*this) : pixels_;
    // The alpha goes into all four bytes: 0x80402000 becomes 0x80808080.
    for (std::uint32_t& pixel : silhouette_->pixels_.pixels) pixel = (pixel >> 24) * 0x01010101u;
  }
  return *silhouette_;
}
