#include "engine/content/PictureAtlas.h"

#include <algorithm>

namespace {

constexpr int pageWidth = 1024, pageHeight = 512;

// One more pixel all around, the same as at the edge: what is drawn larger mixes neighbours.
Bitmap framed(const Bitmap& inner) {
  Bitmap framed(inner.width + 2, inner.height + 2);
  for (int y = 0; y < framed.height && inner.width > 0; ++y) {
    const std::uint32_t* from = inner.row(std::clamp(y - 1, 0, inner.height - 1));
    std::uint32_t* to = framed.row(y);
    *to = *from;
    std::copy_n(from, inner.width, to + 1);
    to[inner.width + 1] = from[inner.width - 1];
  }
  return framed;
}

}  // namespace

const AtlasSprite* PictureAtlas::find(std::string_view name) const {
  auto known = sprites_.find(name);
  if (known == sprites_.end()) {
    auto sprite = source_(name);
    known = sprites_.emplace(name, sprite ? std::optional(place(std::move(*sprite))) : std::nullopt).first;
  }
  return known->second ? &*known->second : nullptr;
}

AtlasSprite PictureAtlas::place(Drawing sprite) const {
  LatePicture image(sprite.picture.width + 2, sprite.picture.height + 2,
                    [draw = std::move(sprite.picture.draw)] { return framed(draw()); });
  AtlasSprite placed;
  placed.left = placed.right = sprite.border.x;
  placed.bottom = placed.top = sprite.border.y;
  placed.part = {1, 1, static_cast<float>(sprite.picture.width), static_cast<float>(sprite.picture.height)};
  if (image.width > pageWidth / 2 || image.height > pageHeight / 2) {  // a page of its own
    placed.texture = Texture::from(std::move(image));
    return placed;
  }
  if (x_ + image.width > pageWidth) {
    x_ = 0;
    y_ += std::exchange(rowHeight_, 0);
  }
  if (!page_ || y_ + image.height > pageHeight) {
    page_ = Texture::from(LatePicture(pageWidth, pageHeight, [] { return Bitmap(pageWidth, pageHeight); }));
    x_ = y_ = rowHeight_ = 0;
  }
  placed.texture = page_;
  placed.part.x += static_cast<float>(x_);
  placed.part.y += static_cast<float>(y_);
  rowHeight_ = std::max(rowHeight_, image.height);
  const int left = std::exchange(x_, x_ + image.width);
  page_->update(std::move(image), left, y_);
  return placed;
}
