/*
 * Packs the pictures of glyphs in rows onto shared textures. Callers ask find first and add on a
 * miss; box does both by itself. New pictures go only to the newest page, and when 32 are full the
 * oldest leaves the list, which givenUp_ counts for those who cache runs. Its texture lives on
 * while a run still holds it.
 */
#include "engine/draw/GlyphPages.h"

#include "engine/draw/LatePicture.h"

namespace {

constexpr int pageWidth = 1024, pageHeight = 256;
constexpr std::size_t mostPages = 32;

// So much memory at once takes longer than a frame, so the next one is made ready beforehand.
TexturePtr blankPage() {
  return Texture::from(LatePicture(pageWidth, pageHeight, [] { return Bitmap(pageWidth, pageHeight); }));
}

}  // namespace

GlyphPages::GlyphPages() : next_(blankPage()) {}

std::shared_ptr<GlyphPages> GlyphPages::shared() {
  // Weak, so that the pages go with their last user and the next one starts afresh.
  static std::weak_ptr<GlyphPages> kept;
  auto pages = kept.lock();
  if (!pages) kept = pages = std::make_shared<GlyphPages>();
  return pages;
}

// Quarters run from 0 to 3, so outline 3 with quarter 2 gives 14 and nothing else does. The last
// step folds the high bits, which the multiplication stirs most, into the low ones.
std::size_t GlyphPages::Hash::operator()(const Cut& cut) const {
  std::size_t hash = cut.typeface;
  for (std::size_t part : {static_cast<std::size_t>(cut.glyph), static_cast<std::size_t>(cut.size),
                           static_cast<std::size_t>(cut.outline * 4 + cut.quarter)})
    hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
  return hash ^ hash >> 32;
}

const GlyphPages::Spot* GlyphPages::find(const Cut& cut) const {
  for (auto page = pages_.rbegin(); page != pages_.rend(); ++page)
    if (const auto found = page->glyphs.find(cut); found != page->glyphs.end()) return &found->second;
  return nullptr;
}

const GlyphPages::Spot& GlyphPages::add(const Cut& cut, const Image& image, Vec2 offset) {
  std::optional<Vec2> place = pages_.empty() ? std::nullopt : pages_.back().take(image.width, image.height);
  if (!place) {
    if (pages_.size() == mostPages) {
      pages_.pop_front();
      ++givenUp_;
    }
    // A picture larger than a usual page gets one of its own size, 1024 by 300 for a height of
    // 300, and the blank page in waiting is left for later.
    const int width = std::max(pageWidth, image.width), height = std::max(pageHeight, image.height);
    const bool isUsual = width == pageWidth && height == pageHeight;
    pages_.push_back({isUsual ? std::exchange(next_, blankPage()) : Texture::target(width, height), {}, {}});
    place = pages_.back().take(image.width, image.height);
  }
  Page& page = pages_.back();
  page.texture->update(image, static_cast<int>(place->x), static_cast<int>(place->y));
  const Rect part{place->x, place->y, static_cast<float>(image.width), static_cast<float>(image.height)};
  // The reference holds until this page is given up; neither more glyphs nor more pages move it.
  return page.glyphs[cut] = {page.texture, part, offset};
}

const GlyphPages::Spot& GlyphPages::box(int size, int outline) {
  const Cut cut{0, 0, size, outline, 0};
  if (const Spot* drawn = find(cut)) return *drawn;
  // Size 20 makes a box of 12 by 15 with a frame of 1. An outline of 3 makes it 18 by 21 and
  // starts 3 further left and lower.
  const int frame = std::max(1, size / 16) + 2 * outline;
  const int width = std::max(3, size * 3 / 5) + 2 * outline, height = std::max(4, size * 3 / 4) + 2 * outline;
  Image image{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4, 255)};
  for (int y = frame; y < height - frame; ++y)
    for (int x = frame; x < width - frame; ++x)
      image.pixels[(static_cast<std::size_t>(y) * width + x) * 4 + 3] = 0;
  const auto edge = static_cast<float>(outline);
  return add(cut, image, {static_cast<float>(size / 10) - edge, -edge});
}

std::optional<Vec2> GlyphPages::Page::take(int width, int height) {
  // A row may be up to a quarter taller than the picture, so that little is wasted: height 20 goes
  // into rows of 20 to 25.
  const auto fits = [&](const Row& row) {
    return row.height >= height && row.height <= height + height / 4 && row.used + width <= texture->width();
  };
  auto row = std::find_if(rows.begin(), rows.end(), fits);
  if (row == rows.end()) {
    const int top = rows.empty() ? 0 : rows.back().top + rows.back().height;
    const int tall = height + height / 8;  // room for its taller neighbours
    // Only the bare height has to fit. At top 236 of 256 a picture of 20 still gets a row, cut
    // from 22 to 20.
    if (top + height > texture->height()) return {};
    rows.push_back({top, std::min(tall, texture->height() - top), 0});
    row = rows.end() - 1;
  }
  const Vec2 place{static_cast<float>(row->used), static_cast<float>(row->top)};
  row->used += width;
  return place;
}
