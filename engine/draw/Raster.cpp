#include "engine/draw/Raster.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace {

// Four pixels as they lie in memory, and two with 16 bits for each channel: blue, green, red, alpha.
using Four = std::uint8_t __attribute__((vector_size(16)));
using Pair = std::uint16_t __attribute__((vector_size(16)));
using Words = std::uint32_t __attribute__((vector_size(16)));
using Halves = std::uint64_t __attribute__((vector_size(16)));

Four load(const std::uint32_t* pixels) {
  Four four;
  std::memcpy(&four, pixels, sizeof four);
  return four;
}
void store(std::uint32_t* pixels, Four four) { std::memcpy(pixels, &four, sizeof four); }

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

bool isClear(Four four) { return (((Halves)four)[0] | ((Halves)four)[1]) == 0; }
bool isSolid(Four four) { return isClear((Four)(~(Words)four >> 24)); }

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

// ---- the picture between its pixels

// A place in the picture, in 65536ths of a pixel from the middle of its first one.
using Fixed = std::int64_t;
Fixed fixed(float pixels) { return static_cast<Fixed>(within(pixels, 1 << 30) * 65536); }

struct Place {
  Fixed x, y;
};
Place placeOf(const Paint& paint, int x, int y) {
  const Vec2 at = paint.map({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
  return {fixed(at.x - 0.5f), fixed(at.y - 0.5f)};
}

// How far each of four places, a step apart, lies past a pixel's middle: in 256ths, twice for each.
Pair fractions(Fixed first, Fixed step) {
  const Words places =
      static_cast<std::uint32_t>(first) + static_cast<std::uint32_t>(step) * Words{0, 1, 2, 3};
  const Words fraction = places >> 8 & 255;
  return (Pair)(fraction | fraction << 16);
}

// Every second channel at a time has room for its product. What overflows on the way comes back.
Four between(Four from, Four to, Pair fraction) {
  const auto mix = [&](Pair a, Pair b) { return (a << 8) + (b - a) * fraction; };
  return (Four)(mix((Pair)from & 255, (Pair)to & 255) >> 8 | (mix((Pair)from >> 8, (Pair)to >> 8) & 0xff00));
}

// Four times a pixel and its right neighbour.
struct Neighbours {
  std::uint64_t both[4];

  void take(int i, const std::uint32_t* pixels) { std::memcpy(&both[i], pixels, sizeof both[i]); }
  template <int side>
  Four on() const {
    return (Four)__builtin_shufflevector((Words)Halves{both[0], both[1]}, (Words)Halves{both[2], both[3]},
                                         side, side + 2, side + 4, side + 6);
  }
};

int heldIn(Fixed pixel, int first, int end) {
  return static_cast<int>(std::clamp<Fixed>(pixel, first, end - 1));
}

// Along any line through the picture. Like all that follows it fills `out` up to a multiple of four.
void sampleLine(std::uint32_t* out, int count, const Paint& paint, Place at) {
  const Place step{fixed(paint.map.xx), fixed(paint.map.yx)};
  const Box part = paint.part;
  const std::uint32_t* const pixels = paint.picture->row(0);
  const std::ptrdiff_t width = paint.picture->width;
  for (int done = 0; done < count; done += 4) {
    const Pair across = fractions(at.x, step.x), down = fractions(at.y, step.y);
    Neighbours upper, lower;
#pragma GCC unroll 4
    for (int i = 0; i < 4; ++i, at.x += step.x, at.y += step.y) {
      const Fixed x = at.x >> 16, y = at.y >> 16;
      if (x >= part.left && x < part.right - 1 && y >= part.top && y < part.bottom - 1) [[likely]] {
        upper.take(i, pixels + y * width + x);
        lower.take(i, pixels + (y + 1) * width + x);
      } else {
        const auto held = [&](Fixed row) {
          const std::uint32_t* line = pixels + heldIn(row, part.top, part.bottom) * width;
          return std::bit_cast<std::uint64_t>(
              std::array{line[heldIn(x, part.left, part.right)], line[heldIn(x + 1, part.left, part.right)]});
        };
        upper.both[i] = held(y);
        lower.both[i] = held(y + 1);
      }
    }
    store(out + done, between(between(upper.on<0>(), lower.on<0>(), down),
                              between(upper.on<1>(), lower.on<1>(), down), across));
  }
}

constexpr int mostAtOnce = 512;  // pixels of a row

// An upright picture at another size. All rows of a strip take from the same columns, so those are found
// once; two rows of the picture are first mixed as a whole.
class Strip {
 public:
  // Of what is much reduced, most that is mixed would go unused.
  static bool suits(const Affine& map) {
    return map.xy == 0 && map.yx == 0 && std::abs(map.xx) <= mostReduced;
  }

  Strip(const Paint& paint, int left, int count) : paint_(paint), groups_((count + 3) / 4) {
    const Fixed start = placeOf(paint, left, 0).x, step = fixed(paint.map.xx);
    const Fixed least = Fixed{paint.part.left} << 16, most = Fixed{paint.part.right - 1} << 16;
    const auto placeAt = [&](int i) { return std::clamp(start + i * step, least, most); };
    const auto [first, last] = std::minmax({placeAt(0) >> 16, placeAt(4 * groups_ - 1) >> 16});
    first_ = static_cast<int>(first);
    width_ = std::min(static_cast<int>(last) + 2, paint.part.right) - first_;
    std::fill_n(mixed_, width_ + 4, 0);
    for (int i = 0; i < 4 * groups_; ++i) {
      const Fixed place = placeAt(i);
      columns_[i] = static_cast<std::uint16_t>((place >> 16) - first_);
      across_[i] = static_cast<std::uint32_t>(place >> 8 & 255) * 0x10001;
    }
  }

  // Nothing where the row is clear.
  const std::uint32_t* row(int y) {
    const bool changed = mixRows(placeOf(paint_, 0, y).y);
    if (isClear_) return nullptr;
    if (!changed) return row_;
    for (int at = 0; at < 4 * groups_; at += 4) {
      Neighbours pixels;
      for (int i = 0; i < 4; ++i) pixels.take(i, mixed_ + columns_[at + i]);
      store(row_ + at, between(pixels.on<0>(), pixels.on<1>(), (Pair)load(across_ + at)));
    }
    return row_;
  }

 private:
  // Whether that has changed anything: the middle of a stretched frame is the same all the way down.
  bool mixRows(Fixed y) {
    const auto rowAt = [&](Fixed at) {
      return paint_.picture->row(heldIn(at, paint_.part.top, paint_.part.bottom)) + first_;
    };
    const std::uint32_t *upper = rowAt(y >> 16), *lower = rowAt((y >> 16) + 1);
    const Pair down = fractions(y, 0);
    Four any{}, changed{};
    const auto mix = [&](int at, Four above, Four below) {
      const Four four = between(above, below, down);
      any |= four;
      changed |= four ^ load(mixed_ + at);
      store(mixed_ + at, four);
    };
    int at = 0;
    for (; at + 4 <= width_; at += 4) mix(at, load(upper + at), load(lower + at));
    Words above{}, below{};
    for (int i = 0; at + i < width_; ++i) above[i] = upper[at + i], below[i] = lower[at + i];
    mix(at, (Four)above, (Four)below);
    isClear_ = isClear(any);
    return !isClear(changed);
  }

  static constexpr int mostReduced = 2;
  const Paint& paint_;
  int groups_;         // of four pixels
  int first_, width_;  // the picture's columns that are used
  bool isClear_ = true;
  std::uint16_t columns_[mostAtOnce];  // from the first
  std::uint32_t across_[mostAtOnce];
  std::uint32_t mixed_[mostReduced * mostAtOnce + 8];
  std::uint32_t row_[mostAtOnce];
};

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
    if (direct_ || !paint_.picture || paint_.shades || !Strip::suits(paint_.map)) {
      for (int y = area.top; y < area.bottom; ++y) row(y, area.left, area.right);
      return;
    }
    for (int left = area.left; left < area.right; left += mostAtOnce) {
      const int count = std::min(area.right - left, mostAtOnce);
      Strip strip(paint_, left, count);
      for (int y = area.top; y < area.bottom; ++y)
        if (const std::uint32_t* pixels = strip.row(y)) blend_(target_.row(y) + left, pixels, count, tint_);
    }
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
      if (paint_.picture) sampleLine(room_, count, paint_, placeOf(paint_, left, y));
      if (paint_.shades) {
        if (!paint_.picture) std::fill_n(room_, count, 0xffffffffu);
        shade(room_, count, *paint_.shades, at);
      }
      blend_(to, room_, count, tint_);
    }
  }

 private:
  static constexpr int room = 256;
  static constexpr Pair whitePair{255, 255, 255, 255, 255, 255, 255, 255};
  Bitmap& target_;
  const Paint& paint_;
  Pair tint_;
  BlendRow blend_;
  bool direct_;  // pixel by pixel
  int shiftX_, shiftY_;
  std::uint32_t room_[room];
};

}  // namespace

void paintBox(Bitmap& target, const Box& area, const Paint& paint) { Brush(target, paint).box(area); }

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
  Brush brush(target, paint);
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

std::uint32_t pixelOf(Color color) { return packOne(tintOf(color)); }
