#include "engine/draw/Raster.h"

#include <gtest/gtest.h>

#include <random>

namespace {

std::uint32_t premultiplied(std::mt19937& random) {
  const std::uint32_t alpha = std::array{0u, 255u, static_cast<std::uint32_t>(random() % 256)}[random() % 3];
  std::uint32_t pixel = alpha << 24;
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
  const Color tints[] = {{}, {0.5f, 0.25f, 0, 0.5f}};
  for (Blend blend : {Blend::Mix, Blend::Add, Blend::Multiply, Blend::Subtract})
    for (const Color& tint : tints)
      for (int width = 1; width <= 9; ++width) {
        Bitmap below(width + 2, 1), picture(width, 1);
        for (auto& pixel : below.pixels) pixel = premultiplied(random);
        for (auto& pixel : picture.pixels) pixel = premultiplied(random);
        Bitmap target = below;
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
            EXPECT_NEAR(channelOf(target.pixels[x + 1], shift), wanted, 1.6f / 255)
                << "blend " << static_cast<int>(blend) << ", pixel " << x << " of " << width << ", shift "
                << shift;
          }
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
    EXPECT_EQ(std::ranges::count(target.pixels, pixelOf(paint.color)), 64 * 64)
        << middle.x << ' ' << middle.y;
  }
}

}  // namespace
