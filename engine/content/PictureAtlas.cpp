/*
 * Finds a sprite by name, asking the source just once, and packs its picture with a one-pixel
 * frame into rows on shared pages; large ones get a page to themselves. The place follows from the
 * size alone, so the picture itself may be drawn later. Room in a row is never given back.
 */
#include "engine/content/PictureAtlas.h"

#include <algorithm>

namespace {

constexpr int pageWidth = 1024, pageHeight = 512;

// One more pixel all around, the same as at the edge: what is drawn larger mixes neighbours.
Bitmap framed(const Bitmap& inner) {
  Bitmap framed(inner.width + 2, inner.height + 2);
  for (int y = 0; y < framed.height && inner.width > 0; ++y) {
    // An inner height of 4 reads rows 0, 0, 1, 2, 3, 3.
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
    // A miss is stored as well, so the source isn't asked again. Map entries don't move, which
    // keeps returned pointers valid.
    known = sprites_.emplace(name, sprite ? std::optional(place(std::move(*sprite))) : std::nullopt).first;
  }
  return known->second ? &*known->second : nullptr;
}

// One that isn't much too high, or else a new one.
PictureAtlas::Row& PictureAtlas::rowFor(int width, int height) const {
  const auto fits = [&](const Row& row) {
    // A height of 104 accepts rows from 104 to 208.
    return row.height >= height && row.height <= 2 * height && row.used + width <= pageWidth;
  };
  if (const auto row = std::ranges::find_if(rows_, fits); row != rows_.end()) return *row;
  // Without rows this claims a full page, which forces a new one.
  const int top = rows_.empty() ? pageHeight : rows_.back().top + rows_.back().height;
  if (top + height <= pageHeight) return rows_.emplace_back(rows_.back().page, top, height, 0);
  const auto blank = [] { return Bitmap(pageWidth, pageHeight); };
  return rows_.emplace_back(Texture::from(LatePicture(pageWidth, pageHeight, blank)), 0, height, 0);
}

AtlasSprite PictureAtlas::place(Drawing sprite) const {
  LatePicture image(sprite.picture.width + 2, sprite.picture.height + 2,
                    [draw = std::move(sprite.picture.draw)] { return framed(draw()); });
  AtlasSprite placed;
  placed.left = placed.right = sprite.border.x;
  placed.bottom = placed.top = sprite.border.y;
  placed.part = {1, 1, static_cast<float>(sprite.picture.width), static_cast<float>(sprite.picture.height)};
  // The limits, 512 by 256 with the frame, ensure that a fresh page has room for whatever reaches
  // rowFor().
  if (image.width > pageWidth / 2 || image.height > pageHeight / 2) {  // a page of its own
    placed.texture = Texture::from(std::move(image));
    return placed;
  }
  Row& row = rowFor(image.width, image.height);
  const int left = std::exchange(row.used, row.used + image.width);
  placed.texture = row.page;
  placed.part.x += static_cast<float>(left);
  placed.part.y += static_cast<float>(row.top);
  row.page->update(std::move(image), left, row.top);
  return placed;
}
