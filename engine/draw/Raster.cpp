/*
 * Paints boxes and convex shapes into a bitmap, row by row, with premultiplied colours. `paintBox`
 * and `paintShape` set up a `Brush`, which picks its blending function once from the blend mode
 * and the tint. It reads the picture directly where the map is a shift by whole pixels, through
 * `Stretched` for unshaded boxes whose map suits that, and through `Turned` otherwise. Shades are
 * multiplied into the brush's buffer before that is blended.
 */
#include "engine/draw/Raster.h"

#include <optional>

#include "engine/draw/Pixels.h"
#include "engine/draw/Sampling.h"

namespace raster {
namespace {

using Octets = std::uint8_t __attribute__((vector_size(32)));

// Channels are held between 0 and 255.
INLINED Eight plus(Eight a, Eight b) { return (Eight)__builtin_elementwise_add_sat((Octets)a, (Octets)b); }
INLINED Eight minus(Eight a, Eight b) { return (Eight)__builtin_elementwise_sub_sat((Octets)a, (Octets)b); }

template <Blend blend>
INLINED Eight blended(Eight below, Eight above) {
  // `through` is 255 less the alpha, so 127 for an alpha of 128. Mix puts it in both halves of the
  // word to scale all four channels. Multiply adds it to each channel, which brings alpha to 255
  // and so leaves that of the target alone, as `light` without its alpha does for Add and
  // Subtract.
  const Eight through = ~above >> 24, light = above & 0xffffff;
  if constexpr (blend == Blend::Mix) return plus(above, times(below, (Channels)(through | through << 16)));
  if constexpr (blend == Blend::Add) return plus(below, light);
  if constexpr (blend == Blend::Multiply) return times(below, plus(above, through * 0x01010101));
  if constexpr (blend == Blend::Subtract) return minus(below, light);
}

constexpr std::uint32_t whitePixel = 0xffffffff;

template <Blend blend, bool tinted>
INLINED Eight covered(Eight below, Eight above, Eight tint) {
  return blended<blend>(below, tinted ? times(above, tint) : above);
}

template <Blend blend, bool tinted>
void blendRow(std::uint32_t* target, const std::uint32_t* source, int count, std::uint32_t color) {
  onWidestRegisters([=] {
    std::uint32_t* const to = target;
    const std::uint32_t* const from = source;
    const Eight tint = Eight{} + color;
    // Only then does a solid source pixel stay solid after tinting and replace what is below,
    // which needn't be read.
    const bool hides = blend == Blend::Mix && color >> 24 == 255;
    const int last = count - 8;
    if (last < 0) {
      // Too short for a whole load, so each pixel goes alone in the first lane. A source of zero
      // leaves the target as it is in all four modes.
      for (int at = 0; at < count; ++at)
        if (from[at]) to[at] = covered<blend, tinted>(Eight{to[at]}, Eight{from[at]}, tint)[0];
      return;
    }
    // The last eight may overlap those before them, so they are reckoned before anything has changed.
    const Eight end = covered<blend, tinted>(load(to + last), load(from + last), tint);
    for (int at = 0; at < last; at += 8) {
      const Eight above = load(from + at);
      if (isClear(above)) continue;
      if (hides && isSolid(above))
        store(to + at, tinted ? times(above, tint) : above);
      else
        store(to + at, covered<blend, tinted>(load(to + at), above, tint));
    }
    // With 20 pixels `last` is 12: the rounds at 0 and 8 write up to 15, and this writes 12 to 19.
    // Pixels 12 to 15 get the result of one blending, not of two.
    store(to + last, end);
  });
}

using BlendRow = void (*)(std::uint32_t*, const std::uint32_t*, int, std::uint32_t);
// The rows stand in the order of `Blend`, whose value is the index; the second column is for a
// tint.
constexpr BlendRow blendRows[][2] = {
    {blendRow<Blend::Mix, false>, blendRow<Blend::Mix, true>},
    {blendRow<Blend::Add, false>, blendRow<Blend::Add, true>},
    {blendRow<Blend::Multiply, false>, blendRow<Blend::Multiply, true>},
    {blendRow<Blend::Subtract, false>, blendRow<Blend::Subtract, true>},
};

// The shades of one channel, for eight pixels in a row.
INLINED Eight shadesOf(float Color::*channel, const Paint::Shades& shades, Vec2 at) {
  Floats shade =
      shades.start.*channel + shades.down.*channel * at.y + shades.right.*channel * (at.x + eightFrom(0));
  // Written so that a value that is no number becomes 0 before it is converted.
  shade = shade > 0 ? shade : 0;
  shade = shade < 1 ? shade : 1;
  return (Eight) __builtin_convertvector(shade * 255 + 0.5f, Ints);
}

// Up to a multiple of eight.
void shade(std::uint32_t* pixels, int count, const Paint::Shades& shades, Vec2 start) {
  onWidestRegisters([=] {
    for (int i = 0; i < count; i += 8) {
      const Vec2 at{start.x + static_cast<float>(i), start.y};
      const Eight tint = shadesOf(&Color::a, shades, at) << 24 | shadesOf(&Color::r, shades, at) << 16 |
                         shadesOf(&Color::g, shades, at) << 8 | shadesOf(&Color::b, shades, at);
      store(pixels + i, times(load(pixels + i), tint));
    }
  });
}

// Covers rows of pixels, one after the other.
class Brush {
 public:
  Brush(Bitmap& target, const Paint& paint)
      : target_(target), paint_(paint), tint_(paint.shades ? whitePixel : pixelOf(paint.color)) {
    const Affine& map = paint.map;
    shiftX_ = static_cast<int>(within(map.dx, 1 << 20));
    shiftY_ = static_cast<int>(within(map.dy, 1 << 20));
    // A shift of 0.5 is cut to 0 and then differs from the map, so it isn't taken for a direct
    // one.
    direct_ = paint.picture && !paint.shades &&
              map == Affine{1, 0, 0, 1, static_cast<float>(shiftX_), static_cast<float>(shiftY_)};
    blend_ = blendRows[static_cast<int>(paint.blend)][tint_ != whitePixel];
    if (!paint.picture) std::fill(std::begin(room_), std::end(room_), whitePixel);
  }

  void box(const Box& area) {
    if (!direct_ && paint_.picture && !paint_.shades && Stretched::suits(paint_.map)) return stretch(area);
    for (int y = area.top; y < area.bottom; ++y) row(y, area.left, area.right);
  }

  void row(int y, int left, int right) {
    std::uint32_t* to = target_.row(y) + left;
    const Box& part = paint_.part;
    // Only a run that lies wholly within the part is read directly. Any other goes on to `Turned`,
    // which repeats the part's edge.
    if (direct_ && left + shiftX_ >= part.left && right + shiftX_ <= part.right && y + shiftY_ >= part.top &&
        y + shiftY_ < part.bottom)
      return blend_(to, paint_.picture->row(y + shiftY_) + left + shiftX_, right - left, tint_);
    for (int count; left < right; left += count, to += count) {
      count = std::min(right - left, room);
      const Vec2 at{static_cast<float>(left) + 0.5f, static_cast<float>(y) + 0.5f};
      if (paint_.picture) (turned_ ? *turned_ : turned_.emplace(paint_)).row(room_, y, left, count);
      if (paint_.shades) {
        // `shade` multiplies in place, so the white has to be put back for every run.
        if (!paint_.picture) std::fill_n(room_, count, whitePixel);
        shade(room_, count, *paint_.shades, at);
      }
      blend_(to, room_, count, tint_);
    }
  }

 private:
  // Apart, for the room that it takes on the stack.
  [[gnu::noinline]] void stretch(const Box& area) {
    // Each strip goes all the way down before the next, since `Stretched` reuses its last row when
    // the following one gives the same.
    for (int left = area.left; left < area.right; left += longestStretched) {
      const int count = std::min(area.right - left, longestStretched);
      Stretched picture(paint_, left, count);
      for (int y = area.top; y < area.bottom; ++y)
        if (const std::uint32_t* pixels = picture.row(y)) blend_(target_.row(y) + left, pixels, count, tint_);
    }
  }

  static constexpr int room = longestTurned;
  Bitmap& target_;
  const Paint& paint_;
  std::uint32_t tint_;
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
    // From top to bottom whichever way the outline runs, so two shapes with a common edge reckon
    // the same numbers and round alike.
    if (a.y > b.y) std::swap(a, b);
    // A level edge divides by zero here, but its `top` equals its `bottom`, so no row asks for its
    // slope.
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
      // An edge at 10.5 gives 10: the shape to its right starts with that pixel, and the one to
      // its left ends before it.
      const int x = pixelEdge(edges[i].at(y));
      left = std::min(left, x);
      right = std::max(right, x);
    }
    left = std::max(left, clip.left);
    right = std::min(right, clip.right);
    if (left < right) brush.row(y, left, right);
  }
}

std::uint32_t pixelOf(Color color) {
  return std::uint32_t{byteOf(color.a)} << 24 | byteOf(color.r) << 16 | byteOf(color.g) << 8 |
         byteOf(color.b);
}
