#include "engine/draw/Raster.h"

#include <optional>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

#include "engine/draw/Pixels.h"
#include "engine/draw/Sampling.h"

namespace raster {
namespace {

Pair left(Four four) {
  return (Pair)__builtin_shufflevector(four, Four{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23);
}
Pair right(Four four) {
  return (Pair)__builtin_shufflevector(four, Four{}, 8, 24, 9, 25, 10, 26, 11, 27, 12, 28, 13, 29, 14, 30, 15,
                                       31);
}

// Channels above 255 are held there.
Four pack(Pair left, Pair right) {
#ifdef __SSE2__
  return (Four)_mm_packus_epi16((__m128i)left, (__m128i)right);
#else
  Four four;
  for (int i = 0; i < 8; ++i) {
    four[i] = static_cast<std::uint8_t>(std::min<int>(left[i], 255));
    four[i + 8] = static_cast<std::uint8_t>(std::min<int>(right[i], 255));
  }
  return four;
#endif
}

// One pixel alone, in the left half.
Pair spread(std::uint32_t pixel) { return left((Four)Words{pixel}); }
std::uint32_t packOne(Pair pixel) { return ((Words)pack(pixel, pixel))[0]; }

// The product of two channels, where 255 stands for one.
Pair times(Pair a, Pair b) {
  const Pair product = a * b + 128;
#ifdef __SSE2__
  return (Pair)_mm_mulhi_epu16((__m128i)product, _mm_set1_epi16(257));
#else
  return (product + (product >> 8)) >> 8;
#endif
}

Pair alphaOf(Pair pixels) { return __builtin_shufflevector(pixels, pixels, 3, 3, 3, 3, 7, 7, 7, 7); }

constexpr Pair onlyColor{0xffff, 0xffff, 0xffff, 0, 0xffff, 0xffff, 0xffff, 0};

template <Blend blend>
Pair blended(Pair below, Pair above) {
  if constexpr (blend == Blend::Mix) return above + times(below, 255 - alphaOf(above));
  if constexpr (blend == Blend::Add) return below + (above & onlyColor);
  if constexpr (blend == Blend::Multiply) {
    const Pair kept = above + (255 - alphaOf(above));
    return times(below, kept > 255 ? Pair{} + 255 : kept);
  }
  if constexpr (blend == Blend::Subtract) {
    const Pair less = below - (above & onlyColor);
    return less & (Pair)(less <= below);
  }
}

template <Blend blend, bool tinted>
Pair covered(Pair below, Pair above, Pair tint) {
  return blended<blend>(below, tinted ? times(above, tint) : above);
}

template <Blend blend, bool tinted>
void blendRow(std::uint32_t* target, const std::uint32_t* source, int count, Pair tint) {
  const bool hides = blend == Blend::Mix && tint[3] == 255;
  for (; count >= 4; count -= 4, target += 4, source += 4) {
    const Four above = load(source);
    if (isClear(above)) continue;
    if (hides && isSolid(above)) {
      store(target, tinted ? pack(times(left(above), tint), times(right(above), tint)) : above);
      continue;
    }
    const Four below = load(target);
    store(target, pack(covered<blend, tinted>(left(below), left(above), tint),
                       covered<blend, tinted>(right(below), right(above), tint)));
  }
  for (; count > 0; --count, ++target, ++source) {
    if (*source == 0) continue;
    *target = packOne(covered<blend, tinted>(spread(*target), spread(*source), tint));
  }
}

using BlendRow = void (*)(std::uint32_t*, const std::uint32_t*, int, Pair);
constexpr BlendRow blendRows[][2] = {
    {blendRow<Blend::Mix, false>, blendRow<Blend::Mix, true>},
    {blendRow<Blend::Add, false>, blendRow<Blend::Add, true>},
    {blendRow<Blend::Multiply, false>, blendRow<Blend::Multiply, true>},
    {blendRow<Blend::Subtract, false>, blendRow<Blend::Subtract, true>},
};

Pair tintOf(Color c) {
  const std::uint16_t r = byteOf(c.r), g = byteOf(c.g), b = byteOf(c.b), a = byteOf(c.a);
  return Pair{b, g, r, a, b, g, r, a};
}

void shade(std::uint32_t* pixels, int count, const Paint::Shades& shades, Vec2 at) {
  const auto along = [&](float start, float right, float down) { return start + right * at.x + down * at.y; };
  Color c{along(shades.start.r, shades.right.r, shades.down.r),
          along(shades.start.g, shades.right.g, shades.down.g),
          along(shades.start.b, shades.right.b, shades.down.b),
          along(shades.start.a, shades.right.a, shades.down.a)};
  for (int i = 0; i < count; ++i) {
    pixels[i] = packOne(times(spread(pixels[i]), tintOf(c)));
    c = {c.r + shades.right.r, c.g + shades.right.g, c.b + shades.right.b, c.a + shades.right.a};
  }
}

// Covers rows of pixels, one after the other.
class Brush {
 public:
  Brush(Bitmap& target, const Paint& paint)
      : target_(target), paint_(paint), tint_(paint.shades ? tintOf({}) : tintOf(paint.color)) {
    const Affine& map = paint.map;
    shiftX_ = static_cast<int>(within(map.dx, 1 << 20));
    shiftY_ = static_cast<int>(within(map.dy, 1 << 20));
    direct_ = paint.picture && !paint.shades &&
              map == Affine{1, 0, 0, 1, static_cast<float>(shiftX_), static_cast<float>(shiftY_)};
    const bool white = std::memcmp(&tint_, &whitePair, sizeof tint_) == 0;
    blend_ = blendRows[static_cast<int>(paint.blend)][!white];
    if (!paint.picture) std::fill(std::begin(room_), std::end(room_), 0xffffffffu);
  }

  void box(const Box& area) {
    if (!direct_ && paint_.picture && !paint_.shades && Stretched::suits(paint_.map)) return stretch(area);
    for (int y = area.top; y < area.bottom; ++y) row(y, area.left, area.right);
  }

  void row(int y, int left, int right) {
    std::uint32_t* to = target_.row(y) + left;
    const Box& part = paint_.part;
    if (direct_ && left + shiftX_ >= part.left && right + shiftX_ <= part.right && y + shiftY_ >= part.top &&
        y + shiftY_ < part.bottom)
      return blend_(to, paint_.picture->row(y + shiftY_) + left + shiftX_, right - left, tint_);
    for (int count; left < right; left += count, to += count) {
      count = std::min(right - left, room);
      const Vec2 at{static_cast<float>(left) + 0.5f, static_cast<float>(y) + 0.5f};
      if (paint_.picture) (turned_ ? *turned_ : turned_.emplace(paint_)).row(room_, y, left, count);
      if (paint_.shades) {
        if (!paint_.picture) std::fill_n(room_, count, 0xffffffffu);
        shade(room_, count, *paint_.shades, at);
      }
      blend_(to, room_, count, tint_);
    }
  }

 private:
  // Apart, for the room that it takes on the stack.
  [[gnu::noinline]] void stretch(const Box& area) {
    for (int left = area.left; left < area.right; left += longestStretched) {
      const int count = std::min(area.right - left, longestStretched);
      Stretched picture(paint_, left, count);
      for (int y = area.top; y < area.bottom; ++y)
        if (const std::uint32_t* pixels = picture.row(y)) blend_(target_.row(y) + left, pixels, count, tint_);
    }
  }

  static constexpr int room = longestTurned;
  static constexpr Pair whitePair{255, 255, 255, 255, 255, 255, 255, 255};
  Bitmap& target_;
  const Paint& paint_;
  Pair tint_;
  BlendRow blend_;
  bool direct_;  // pixel by pixel
  int shiftX_, shiftY_;
  std::optional<Turned> turned_;
  std::uint32_t room_[room];
};

}  // namespace
}  // namespace raster

void paintBox(Bitmap& target, const Box& area, const Paint& paint) { raster::Brush(target, paint).box(area); }

void paintShape(Bitmap& target, const Box& clip, std::span<const Vec2> corners, const Paint& paint) {
  struct Edge {
    int top, bottom;
    float x, y, slope, least, most;
    float at(int row) const {
      return std::clamp(x + (static_cast<float>(row) + 0.5f - y) * slope, least, most);
    }
  };
  Edge edges[4];
  const std::size_t count = std::min<std::size_t>(corners.size(), 4);
  int top = clip.bottom, bottom = clip.top;
  for (std::size_t i = 0; i < count; ++i) {
    Vec2 a = corners[i], b = corners[(i + 1) % count];
    if (a.y > b.y) std::swap(a, b);
    edges[i] = {pixelEdge(a.y),     pixelEdge(b.y),    a.x, a.y, (b.x - a.x) / (b.y - a.y),
                std::min(a.x, b.x), std::max(a.x, b.x)};
    top = std::min(top, edges[i].top);
    bottom = std::max(bottom, edges[i].bottom);
  }
  raster::Brush brush(target, paint);
  for (int y = std::max(top, clip.top); y < std::min(bottom, clip.bottom); ++y) {
    int left = clip.right, right = clip.left;
    for (std::size_t i = 0; i < count; ++i) {
      if (y < edges[i].top || y >= edges[i].bottom) continue;
      const int x = pixelEdge(edges[i].at(y));
      left = std::min(left, x);
      right = std::max(right, x);
    }
    left = std::max(left, clip.left);
    right = std::min(right, clip.right);
    if (left < right) brush.row(y, left, right);
  }
}

std::uint32_t pixelOf(Color color) { return raster::packOne(raster::tintOf(color)); }
