#include "engine/draw/Sampling.h"

#include <cmath>

#include "engine/draw/Pixels.h"

namespace raster {
namespace {

// Where the middle of a pixel of the target lies, counted from the middle of the picture's first one.
Vec2 placeOf(const Paint& paint, int x, int y) {
  return paint.map({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}) - Vec2{0.5f, 0.5f};
}

// Eight places along one side of a picture: the pixel before each, and how far it is on the way to the next.
// That is in 256ths, and stands in both halves of its word.
struct Places {
  Ints pixels;
  Channels fractions;
};

// One side of the part that is shown. What lies outside of it, or is no number, counts as its edge.
class Side {
 public:
  INLINED Side(int first, int end, int lastPixel)
      : least_(Floats{} + static_cast<float>(first)),
        most_(Floats{} + static_cast<float>(end - 1)),
        lastPixel_(Floats{} + static_cast<float>(lastPixel)) {}

  INLINED Places operator()(Floats at) const {
    at = at > least_ ? at : least_;
    at = at < most_ ? at : most_;
    const Ints pixels = __builtin_convertvector(at < lastPixel_ ? at : lastPixel_, Ints);
    const Ints fractions = __builtin_convertvector(at * 256, Ints) - (pixels << 8);
    return {pixels, (Channels)(fractions | fractions << 16)};
  }

 private:
  Floats least_, most_, lastPixel_;
};

// In 256ths. What overflows on the way comes back.
INLINED Channels between(Channels from, Channels to, Channels fractions) {
  return (from << 8) + (to - from) * fractions;
}
INLINED Eight between(Eight from, Eight to, Channels fractions) {
  return (Eight)(between(blueAndRed(from), blueAndRed(to), fractions) >> 8 |
                 (between(greenAndAlpha(from), greenAndAlpha(to), fractions) & 0xff00));
}

// Eight pixels from anywhere, and those to their right.
struct Neighbours {
  Eight lefts, rights;

  INLINED Neighbours(const std::uint32_t* pixels, const auto* offsets) {
    using Twos = std::uint64_t __attribute__((vector_size(32)));
    const auto two = [&](int i) {
      std::uint64_t both;
      std::memcpy(&both, pixels + offsets[i], sizeof both);
      return both;
    };
    // In this order no pixel has to cross the middle of a register.
    const auto first = (Eight)Twos{two(0), two(1), two(4), two(5)};
    const auto second = (Eight)Twos{two(2), two(3), two(6), two(7)};
    lefts = __builtin_shufflevector(first, second, 0, 2, 8, 10, 4, 6, 12, 14);
    rights = __builtin_shufflevector(first, second, 1, 3, 9, 11, 5, 7, 13, 15);
  }
};

// Turned pictures are read against the grain of the memory, and would wait for it most of the time. The
// address may lie outside the picture, which does no harm.
void fetchAhead(const std::uint32_t* pixel, std::ptrdiff_t offset) {
  __builtin_prefetch(reinterpret_cast<const void*>(reinterpret_cast<std::intptr_t>(pixel) +
                                                   offset * std::ptrdiff_t{sizeof *pixel}));
}

INLINED Eight loadFew(const std::uint32_t* pixels, int count) {
  const auto one = [&](int i) { return i < count ? pixels[i] : 0; };
  return Eight{one(0), one(1), one(2), one(3), one(4), one(5), one(6)};
}

Bitmap paddedIfThin(const Bitmap& picture) {
  if (picture.width > 1 && picture.height > 1) return {};
  Bitmap padded(std::max(picture.width, 2), std::max(picture.height, 2));
  for (int y = 0; y < picture.height; ++y) std::copy_n(picture.row(y), picture.width, padded.row(y));
  return padded;
}

}  // namespace

// ---- turned

Turned::Turned(const Paint& paint)
    : paint_(paint),
      padded_(paddedIfThin(*paint.picture)),
      picture_(padded_.pixels.empty() ? *paint.picture : padded_) {
  const auto later = [](float step) { return static_cast<std::ptrdiff_t>(within(3 * step, 1024)); };
  ahead_ = later(paint.map.yy) * picture_.width + later(paint.map.xy);
}

void Turned::row(std::uint32_t* out, int y, int left, int count) const {
  onWidestRegisters([=, this] {
    const int width = picture_.width;
    const Side across(paint_.part.left, paint_.part.right, width - 2);
    const Side down(paint_.part.top, paint_.part.bottom, picture_.height - 2);
    const Vec2 start = placeOf(paint_, left, y), step{paint_.map.xx, paint_.map.yx};
    const std::uint32_t* const pixels = picture_.row(0);
    const std::ptrdiff_t ahead = ahead_;

    // All places first: the processor overlaps the rounds of two short loops better than those of a long one.
    std::uint32_t offsets[longestTurned], toRight[longestTurned], toBelow[longestTurned];
    for (int at = 0; at < count; at += 8) {
      const Places column = across(start.x + step.x * eightFrom(at)),
                   line = down(start.y + step.y * eightFrom(at));
      store(offsets + at, (Eight)(line.pixels * width + column.pixels));
      store(toRight + at, (Eight)column.fractions);
      store(toBelow + at, (Eight)line.fractions);
    }
    for (int at = 0; at < count; at += 8) {
      for (const int i : {0, 4}) {
        fetchAhead(pixels + offsets[at + i], ahead);
        fetchAhead(pixels + offsets[at + i], ahead + width);
      }
      const Neighbours upper(pixels, offsets + at), lower(pixels + width, offsets + at);
      const auto below = (Channels)load(toBelow + at);
      store(out + at, between(between(upper.lefts, lower.lefts, below),
                              between(upper.rights, lower.rights, below), (Channels)load(toRight + at)));
    }
  });
}

// ---- stretched

bool Stretched::suits(const Affine& map) {
  return map.xy == 0 && map.yx == 0 && std::abs(map.xx) <= mostReduced;
}

Stretched::Stretched(const Paint& paint, int left, int count) : paint_(paint), count_((count + 7) / 8 * 8) {
  const Side across(paint.part.left, paint.part.right, paint.part.right - 1);
  const auto placesFrom = [&, start = placeOf(paint, left, 0).x](int at) {
    return across(start + paint.map.xx * eightFrom(at));
  };
  const auto [first, last] = std::minmax({placesFrom(0).pixels[0], placesFrom(count_ - 8).pixels[7]});
  first_ = first;
  width_ = std::min(last + 2, paint.part.right) - first;
  std::fill_n(mixed_, width_ + 8, 0);
  for (int at = 0; at < count_; at += 8) {
    const Places places = placesFrom(at);
    for (int i = 0; i < 8; ++i) columns_[at + i] = static_cast<std::uint16_t>(places.pixels[i] - first);
    store(fractions_ + at, (Eight)places.fractions);
  }
}

const std::uint32_t* Stretched::row(int y) {
  return onWidestRegisters([=, this]() -> const std::uint32_t* {
    const bool hasChanged = mixRows(y);
    if (isClear_) return nullptr;
    if (!hasChanged) return row_;  // as in the middle of a frame, all the way down
    for (int at = 0, count = count_; at < count; at += 8) {
      const Neighbours pixels(mixed_, columns_ + at);
      store(row_ + at, between(pixels.lefts, pixels.rights, (Channels)load(fractions_ + at)));
    }
    return row_;
  });
}

// Whether that gives anything else than for the row before.
INLINED bool Stretched::mixRows(int y) {
  const Bitmap& picture = *paint_.picture;
  const int lastLine = paint_.part.bottom - 1, width = width_, stride = picture.width;
  const Places line = Side(paint_.part.top, lastLine + 1, lastLine)(Floats{} + placeOf(paint_, 0, y).y);
  const std::uint32_t* const upper = picture.row(line.pixels[0]) + first_;
  const std::uint32_t* const lower = line.pixels[0] < lastLine ? upper + stride : upper;
  const auto ahead = static_cast<std::ptrdiff_t>(within(4 * paint_.map.yy, 1024)) * stride;

  Eight any{}, changes{};
  const auto mix = [&](int at, Eight above, Eight below) __attribute__((always_inline)) {
    const Eight eight = between(above, below, line.fractions);
    any |= eight;
    changes |= eight ^ load(mixed_ + at);
    store(mixed_ + at, eight);
  };
  if (width < 8) {
    mix(0, loadFew(upper, width), loadFew(lower, width));
  } else {
    for (int at = 0; at < width - 8; at += 8) {
      fetchAhead(upper + at, ahead);
      fetchAhead(lower + at, ahead);
      mix(at, load(upper + at), load(lower + at));
    }
    mix(width - 8, load(upper + width - 8), load(lower + width - 8));
  }
  isClear_ = isClear(any);
  return !isClear(changes);
}

}  // namespace raster
