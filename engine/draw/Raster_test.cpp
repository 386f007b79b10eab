/*
 * Checks painting against slow reference sums in floats: blending for each mode, tint and row
 * width, mixing of neighbouring pixels under several maps, and shapes that meet along an edge.
 * Pictures hold random premultiplied pixels from fixed seeds, so runs repeat. Results have a
 * margin where channels are rounded, and must match exactly where one colour is expected.
 */
#include "engine/draw/Raster.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace {

std::uint32_t premultiplied(std::mt19937& random) {
  // Clear and solid pixels come up often, as blending has shorter ways for them.
  const std::uint32_t alpha = std::array{0u, 255u, static_cast<std::uint32_t>(random() % 256)}[random() % 3];
  std::uint32_t pixel = alpha << 24;
  // A premultiplied channel can't exceed its alpha, so an alpha of 0 makes the whole pixel 0.
  for (int shift : {0, 8, 16}) pixel |= static_cast<std::uint32_t>(random() % (alpha + 1)) << shift;
  return pixel;
}

float channelOf(std::uint32_t pixel, int shift) { return static_cast<float>(pixel >> shift & 255) / 255; }

// What each way of blending means, for one channel of premultiplied colours.
float expected(Blend blend, float below, float above, float aboveAlpha, bool isAlpha) {
  if (blend == Blend::Mix) return above + below * (1 - aboveAlpha);
  if (isAlpha) return below;
  if (blend == Blend::Add) return std::min(below + above, 1.f);
  if (blend == Blend::Multiply) return below * (above + 1 - aboveAlpha);
  return std::max(below - above, 0.f);
}

TEST(Raster, BlendsEveryPixelOfARow) {
  std::mt19937 random(3);
  // Solid source pixels replace the target only under a solid tint, so the half clear one takes
  // them through the blending.
  const Color tints[] = {{}, {0.5f, 0.25f, 0, 0.5f}, {0.5f, 1, 0.25f, 1}};
  for (Blend blend : {Blend::Mix, Blend::Add, Blend::Multiply, Blend::Subtract})
    for (const Color& tint : tints)
      for (int width = 1; width <= 35; ++width) {
        // One pixel more on either side, which must stay as it was. Widths below 8 go pixel by
        // pixel, and those up to 35 meet full rounds and ends that overlap.
        Bitmap below(width + 2, 1), picture(width, 1);
        for (auto& pixel : below.pixels) pixel = premultiplied(random);
        for (auto& pixel : picture.pixels) pixel = premultiplied(random);
        // Solid runs and clear ones take ways of their own.
        for (int x = 8; x < std::min(width, 24); ++x)
          picture.pixels[x] = x < 16 ? picture.pixels[x] | 0xff000000 : 0;
        Bitmap target = below;
        // The map takes target pixel 1 to picture pixel 0, a shift by whole pixels, so the picture
        // is read directly.
        Paint paint{&picture, {0, 0, width, 1}, {1, 0, 0, 1, -1, 0}, tint, nullptr, blend};
        paintBox(target, {1, 0, width + 1, 1}, paint);

        EXPECT_EQ(target.pixels.front(), below.pixels.front());
        EXPECT_EQ(target.pixels.back(), below.pixels.back());
        for (int x = 0; x < width; ++x)
          for (auto [shift, part] : {std::pair{0, tint.b}, {8, tint.g}, {16, tint.r}, {24, tint.a}}) {
            const std::uint32_t above = picture.pixels[x];
            const float wanted =
                expected(blend, channelOf(below.pixels[x + 1], shift), channelOf(above, shift) * part,
                         channelOf(above, 24) * tint.a, shift == 24);
            // The tint, the tinted pixel and the blended one are each rounded, which can add up to
            // more than one step.
            EXPECT_NEAR(channelOf(target.pixels[x + 1], shift), wanted, 1.6f / 255)
                << "blend " << static_cast<int>(blend) << ", pixel " << x << " of " << width << ", shift "
                << shift;
          }
      }
}

// One channel of the part at a point, from the four pixels around it.
float smoothly(const Bitmap& picture, const Box& part, Vec2 point, int shift) {
  // Pixels have their middles at halves: 3.25 lies three quarters of the way from pixel 2, with
  // its middle at 2.5, to pixel 3.
  const float left = std::floor(point.x - 0.5f), top = std::floor(point.y - 0.5f);
  const auto at = [&](float x, float y) {
    return channelOf(
        picture.row(std::clamp(static_cast<int>(y), part.top,
                               part.bottom - 1))[std::clamp(static_cast<int>(x), part.left, part.right - 1)],
        shift);
  };
  const auto along = [&](float y) { return std::lerp(at(left, y), at(left + 1, y), point.x - 0.5f - left); };
  return std::lerp(along(top), along(top + 1), point.y - 0.5f - top);
}

TEST(Raster, MixesThePixelsOfItsPartAtAnySizeAndAngle) {
  std::mt19937 random(7);
  Bitmap picture(1100, 12);
  for (auto& pixel : picture.pixels) pixel = premultiplied(random);
  // Two rows that are alike, two clear ones, and the first again.
  for (const int y : {3, 6}) std::copy_n(picture.row(2), picture.width, picture.row(y));
  // A stretched row is used again while its source stays the same, and skipped while it is clear.
  // Row 6 shows that it is mixed anew after the clear ones.
  std::fill_n(picture.row(4), 2 * picture.width, 0);

  const Box all{0, 0, 1100, 12}, inner{3, 1, 40, 11}, column{1099, 0, 1100, 12};
  // Negative steps mirror the picture, `column` is a part one pixel wide, and the last map alone
  // lets x and y depend on each other.
  const std::pair<Box, Affine> cases[] = {
      {all, {0.75f, 0, 0, 0.25f, 0.3f, 0}}, {all, {2, 0, 0, 1, -2.25f, 0}},
      {all, {-1.5f, 0, 0, -0.5f, 900, 12}}, {all, {3, 0, 0, 0.5f, 0, 0}},
      {all, {1, 0, 0, 1, 0.5f, 0}},         {inner, {0.125f, 0, 0, 0.5f, 0, -2}},
      {column, {0.5f, 0, 0, 0.5f, 900, 0}}, {inner, {0.25f, 0.5f, -0.125f, 1, -4, 3}},
  };
  for (const auto& [part, map] : cases) {
    Bitmap target(1031, 20);
    paintBox(target, {0, 0, target.width, target.height}, {&picture, part, map});
    float worst = 0;
    for (int y = 0; y < target.height; ++y)
      for (int x = 0; x < target.width; ++x)
        for (const int shift : {0, 8, 16, 24}) {
          const Vec2 point = map({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
          worst = std::max(
              worst, std::abs(channelOf(target.row(y)[x], shift) - smoothly(picture, part, point, shift)));
        }
    // Weights are cut to 256ths along both sides and mixed channels to whole steps, hence the
    // wider margin.
    EXPECT_LT(worst, 3.f / 255) << "with a step of " << map.xx;
  }
}

// Drawn half clear, a gap or an overlap would show.
TEST(Raster, ShapesWithACommonEdgeMeet) {
  std::mt19937 random(5);
  const auto anywhere = [&] { return static_cast<float>(random() % 6400) / 100; };
  for (int round = 0; round < 200; ++round) {
    const Vec2 middle{anywhere(), anywhere()};
    const Vec2 corners[] = {{0, 0}, {64, 0}, {64, 64}, {0, 64}};
    Bitmap target(64, 64);
    Paint paint;
    paint.color = {0.5f, 0.5f, 0.5f, 0.5f};
    for (int i = 0; i < 4; ++i) {
      const Vec2 triangle[] = {corners[i], corners[(i + 1) % 4], middle};
      paintShape(target, {0, 0, 64, 64}, triangle, paint);
    }
    // One coat gives every channel exactly 128. A second would make it 128 + 64 = 192, and a gap
    // would leave 0.
    EXPECT_EQ(std::ranges::count(target.pixels, pixelOf(paint.color)), 64 * 64)
        << middle.x << ' ' << middle.y;
  }
}

}  // namespace
