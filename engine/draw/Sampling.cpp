#include "engine/draw/Sampling.h"

#include <cmath>

#include "engine/draw/Pixels.h"

namespace raster {
namespace {

using Floats = float __attribute__((vector_size(16)));
using Ints = std::int32_t __attribute__((vector_size(16)));

// Where the middle of a pixel of the target lies, counted from the middle of the picture's first one.
Vec2 placeOf(const Paint& paint, int x, int y) {
  return paint.map({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}) - Vec2{0.5f, 0.5f};
}

// Four places along one side of a picture: the pixel before each, and how far it is on the way to the next.
// That is in 256ths, and stands in both halves of its word.
struct Places {
  Ints pixels;
  Pair fractions;
};

// One side of the part that is shown. What lies outside of it, or is no number, counts as its edge.
class Side {
 public:
  Side(int first, int end, int lastPixel)
      : least_(Floats{} + static_cast<float>(first)),
        most_(Floats{} + static_cast<float>(end - 1)),
        lastPixel_(Floats{} + static_cast<float>(lastPixel)) {}

  Places operator()(Floats at) const {
    at = at > least_ ? at : least_;
    at = at < most_ ? at : most_;
    const Ints pixels = __builtin_convertvector(at < lastPixel_ ? at : lastPixel_, Ints);
    const Ints fractions = __builtin_convertvector(at * 256, Ints) - (pixels << 8);
    return {pixels, (Pair)(fractions | fractions << 16)};
  }

 private:
  Floats least_, most_, lastPixel_;
};

Floats fourFrom(int first) { return __builtin_convertvector(first + Ints{0, 1, 2, 3}, Floats); }

// Every second channel at a time has room for its product. What overflows on the way comes back.
Four between(Four from, Four to, Pair fractions) {
  const auto mix = [&](Pair a, Pair b) { return (a << 8) + (b - a) * fractions; };
  return (Four)(mix((Pair)from & 255, (Pair)to & 255) >> 8 | (mix((Pair)from >> 8, (Pair)to >> 8) & 0xff00));
}

// Four pixels from anywhere, and those to their right.
struct Neighbours {
  Four lefts, rights;

  Neighbours(const std::uint32_t* pixels, const auto& offsets) {
    const auto two = [&](int i) {
      std::uint64_t both;
      std::memcpy(&both, pixels + offsets[i], sizeof both);
      return both;
    };
    const auto first = (Words)Halves{two(0), two(1)}, second = (Words)Halves{two(2), two(3)};
    lefts = (Four)__builtin_shufflevector(first, second, 0, 2, 4, 6);
    rights = (Four)__builtin_shufflevector(first, second, 1, 3, 5, 7);
  }
};

// Turned pictures are read against the grain of the memory, and would wait for it most of the time. The
// address may lie outside the picture, which does no harm.
void fetchAhead(const std::uint32_t* pixel, std::ptrdiff_t offset) {
  __builtin_prefetch(reinterpret_cast<const void*>(reinterpret_cast<std::intptr_t>(pixel) +
                                                   offset * std::ptrdiff_t{sizeof *pixel}));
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
  const int width = picture_.width;
  const Side across(paint_.part.left, paint_.part.right, width - 2);
  const Side down(paint_.part.top, paint_.part.bottom, picture_.height - 2);
  const Vec2 start = placeOf(paint_, left, y), step{paint_.map.xx, paint_.map.yx};
  const std::uint32_t* const pixels = picture_.row(0);
  const std::ptrdiff_t ahead = ahead_;

  // All places first: the processor overlaps the rounds of two short loops better than those of a long one.
  std::uint32_t offsets[longestTurned], toRight[longestTurned], toBelow[longestTurned];
  for (int at = 0; at < count; at += 4) {
    const Places column = across(start.x + step.x * fourFrom(at)),
                 line = down(start.y + step.y * fourFrom(at));
    store(offsets + at, (Four)(line.pixels * width + column.pixels));
    store(toRight + at, (Four)column.fractions);
    store(toBelow + at, (Four)line.fractions);
  }
  for (int at = 0; at < count; at += 4) {
    fetchAhead(pixels + offsets[at], ahead);
    fetchAhead(pixels + offsets[at], ahead + width);
    const Neighbours upper(pixels, offsets + at), lower(pixels + width, offsets + at);
    const auto below = (Pair)load(toBelow + at);
    store(out + at, between(between(upper.lefts, lower.lefts, below),
                            between(upper.rights, lower.rights, below), (Pair)load(toRight + at)));
  }
}

// ---- stretched

bool Stretched::suits(const Affine& map) {
  return map.xy == 0 && map.yx == 0 && std::abs(map.xx) <= mostReduced;
}

Stretched::Stretched(const Paint& paint, int left, int count) : paint_(paint), count_((count + 3) / 4 * 4) {
  const Side across(paint.part.left, paint.part.right, paint.part.right - 1);
  const auto placesFrom = [&, start = placeOf(paint, left, 0).x](int at) {
    return across(start + paint.map.xx * fourFrom(at));
  };
  const auto [first, last] = std::minmax({placesFrom(0).pixels[0], placesFrom(count_ - 4).pixels[3]});
  first_ = first;
  width_ = std::min(last + 2, paint.part.right) - first;
  std::fill_n(mixed_, width_ + 4, 0);
  for (int at = 0; at < count_; at += 4) {
    const Places places = placesFrom(at);
    for (int i = 0; i < 4; ++i) columns_[at + i] = static_cast<std::uint16_t>(places.pixels[i] - first);
    store(fractions_ + at, (Four)places.fractions);
  }
}

const std::uint32_t* Stretched::row(int y) {
  const bool hasChanged = mixRows(y);
  if (isClear_) return nullptr;
  if (!hasChanged) return row_;  // as in the middle of a frame, all the way down
  for (int at = 0, count = count_; at < count; at += 4) {
    const Neighbours pixels(mixed_, columns_ + at);
    store(row_ + at, between(pixels.lefts, pixels.rights, (Pair)load(fractions_ + at)));
  }
  return row_;
}

// Whether that gives anything else than for the row before.
bool Stretched::mixRows(int y) {
  const Bitmap& picture = *paint_.picture;
  const int lastLine = paint_.part.bottom - 1, width = width_, stride = picture.width;
  const Places line = Side(paint_.part.top, lastLine + 1, lastLine)(Floats{} + placeOf(paint_, 0, y).y);
  const std::uint32_t* const upper = picture.row(line.pixels[0]) + first_;
  const std::uint32_t* const lower = line.pixels[0] < lastLine ? upper + stride : upper;

  Four any{}, changes{};
  const auto mix = [&](int at, Four above, Four below) {
    const Four four = between(above, below, line.fractions);
    any |= four;
    changes |= four ^ load(mixed_ + at);
    store(mixed_ + at, four);
  };
  int at = 0;
  for (; at + 4 <= width; at += 4) {
    fetchAhead(lower + at, 2 * stride);
    mix(at, load(upper + at), load(lower + at));
  }
  const auto rest = [&](const std::uint32_t* pixels) {
    const auto one = [&](int i) { return at + i < width ? pixels[at + i] : 0; };
    return (Four)Words{one(0), one(1), one(2)};
  };
  mix(at, rest(upper), rest(lower));
  isClear_ = isClear(any);
  return !isClear(changes);
}

}  // namespace raster
