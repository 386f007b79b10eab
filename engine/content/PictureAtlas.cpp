#include "engine/content/PictureAtlas.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr int pageSize = 1024;

// One more pixel all around, the same as at the edge: what is drawn larger mixes neighbours.
Image framed(const Image& inner) {
  Image framed{inner.width + 2, inner.height + 2, {}};
  framed.pixels.resize(static_cast<std::size_t>(framed.width * framed.height) * 4);
  for (int y = 0; y < framed.height; ++y)
    for (int x = 0; x < framed.width; ++x) {
      const int fromX = std::clamp(x - 1, 0, inner.width - 1), fromY = std::clamp(y - 1, 0, inner.height - 1);
      std::memcpy(&framed.pixels[static_cast<std::size_t>(y * framed.width + x) * 4],
                  &inner.pixels[static_cast<std::size_t>(fromY * inner.width + fromX) * 4], 4);
    }
  return framed;
}

}  // namespace

const AtlasSprite* PictureAtlas::find(std::string_view name) const {
  auto known = sprites_.find(name);
  if (known == sprites_.end()) {
    auto sprite = source_(name);
    known = sprites_.emplace(name, sprite ? std::optional(place(*sprite)) : std::nullopt).first;
  }
  return known->second ? &*known->second : nullptr;
}

AtlasSprite PictureAtlas::place(const MadePictures::Sprite& sprite) const {
  const Image image = framed(sprite.image);
  AtlasSprite placed;
  placed.left = placed.right = sprite.border.x;
  placed.bottom = placed.top = sprite.border.y;
  placed.part = {1, 1, static_cast<float>(sprite.image.width), static_cast<float>(sprite.image.height)};
  if (image.width > pageSize / 2 || image.height > pageSize / 2) {  // a page of its own
    placed.texture = Texture::from(image);
    return placed;
  }
  if (x_ + image.width > pageSize) {
    x_ = 0;
    y_ += std::exchange(rowHeight_, 0);
  }
  if (!page_ || y_ + image.height > pageSize) {
    page_ = Texture::from({pageSize, pageSize, std::vector<std::uint8_t>(pageSize * pageSize * 4)});
    x_ = y_ = rowHeight_ = 0;
  }
  page_->update(image, x_, y_);
  placed.texture = page_;
  placed.part.x += static_cast<float>(x_);
  placed.part.y += static_cast<float>(y_);
  x_ += image.width;
  rowHeight_ = std::max(rowHeight_, image.height);
  return placed;
}
