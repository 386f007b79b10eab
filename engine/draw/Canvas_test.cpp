/*
 * Checks the canvas by drawing onto it and reading the pixels back, mostly in memory and without a
 * display. A small texture of four coloured squares tells which corner went where and whether
 * anything was mirrored or blurred. One long scene is drawn both by the graphics card and in
 * memory and the results are compared, which is skipped where there is no display or card. The
 * last tests hold pictures back with latches, to fix what is finished by the time a frame is
 * drawn.
 */
#include "engine/draw/Canvas.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <latch>
#include <limits>

#include "engine/base/Workers.h"
#include "engine/draw/Font.h"
#include "engine/draw/LatePicture.h"
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{}, black{0, 0, 0, 1};

// Two by two squares: red and green above, blue and white below.
TexturePtr squares(int side) {
  Image image{2 * side, 2 * side, {}};
  for (int y = 0; y < 2 * side; ++y)
    for (int x = 0; x < 2 * side; ++x) {
      const Color c = y < side ? (x < side ? red : green) : (x < side ? blue : white);
      for (float channel : {c.r, c.g, c.b, c.a})
        image.pixels.push_back(static_cast<std::uint8_t>(channel * 255));
    }
  return Texture::from(image);
}

Rect all(const Texture& texture) {
  return {0, 0, static_cast<float>(texture.width()), static_cast<float>(texture.height())};
}

// Counted from the bottom left, as everything on the canvas.
Color at(const Image& image, int x, int y) {
  // Rows are stored from the top, so y 0 of a picture 64 high is row 63.
  const std::uint8_t* p =
      &image.pixels[static_cast<std::size_t>((image.height - 1 - y) * image.width + x) * 4];
  return Color::bytes(p[0], p[1], p[2], p[3]);
}

void expectNear(Color a, Color b, const std::string& what) {
  // Two steps of 255 may be lost to rounding, three may not.
  for (auto channel : {&Color::r, &Color::g, &Color::b, &Color::a})
    EXPECT_NEAR(a.*channel, b.*channel, 2.5f / 255) << what;
}

class CanvasTest : public testing::Test {
 protected:
  // Has no window, so it paints in memory, and is made anew for each test.
  Canvas canvas_{64, 64};
};

TEST_F(CanvasTest, PutsEachCornerInItsPlace) {
  const TexturePtr texture = squares(8);
  struct Case {
    const char* name;
    Affine place;
    Rect part;
    Color topLeft, topRight, bottomLeft, bottomRight;
  };
  const Rect whole = all(*texture);
  const Case cases[] = {
      {"upright", {}, whole, red, green, blue, white},
      {"twice as large", Affine::of({}, {2, 2}, 0), whole, red, green, blue, white},
      {"mirrored", Affine::of({}, {-1, 1}, 0), whole, green, red, white, blue},
      {"upside down", Affine::of({}, {1, -1}, 0), whole, blue, white, red, green},
      {"a quarter to the left", Affine::of({}, {1, 1}, 90), whole, green, white, red, blue},
      {"turned and large", Affine::of({}, {2, 2}, 180), whole, white, blue, green, red},
      {"a part", {}, {8, 0, 8, 16}, green, green, white, white},
  };
  for (const Case& c : cases) {
    canvas_.begin(black);
    // Puts the origin in the middle, so that turning and mirroring leave the square where it is.
    // At its own size it covers 24 to 40, and the centres of pixels 28 and 35 lie 3.5 to either
    // side of 32.
    canvas_.setView({1, 0, 0, 1, 32, 32});
    canvas_.quad(*texture, c.part, c.place, {-8, -8, 16, 16}, {});
    const Image image = canvas_.read();
    expectNear(at(image, 28, 35), c.topLeft, c.name);
    expectNear(at(image, 35, 35), c.topRight, c.name);
    expectNear(at(image, 28, 28), c.bottomLeft, c.name);
    expectNear(at(image, 35, 28), c.bottomRight, c.name);
    expectNear(at(image, 5, 5), black, c.name);
  }
}

TEST_F(CanvasTest, KeepsPicturesOfTheirOwnSizeSharp) {
  const TexturePtr texture = squares(1);
  // Close to a half the picture may land on 10 or on 11, but it must not be blurred between them.
  for (float off : {0.f, 0.3f, 0.49999f, 0.5f, 0.50001f, 0.7f}) {
    canvas_.begin(black);
    canvas_.quad(*texture, all(*texture), {}, {10 + off, 10 + off, 2, 2}, {});
    const Image image = canvas_.read();
    // Row and column 11 are covered either way, so looking along them shows whether 10 is covered
    // too.
    const int x = at(image, 10, 11) == black ? 11 : 10, y = at(image, 11, 10) == black ? 11 : 10;
    EXPECT_EQ(at(image, x, y), blue) << off;
    EXPECT_EQ(at(image, x + 1, y), white) << off;
    EXPECT_EQ(at(image, x, y + 1), red) << off;
    EXPECT_EQ(at(image, x + 1, y + 1), green) << off;
    EXPECT_EQ(at(image, x + 2, y + 1), black) << off;
  }
}

TEST_F(CanvasTest, DrawsOnlyInsideTheClip) {
  const TexturePtr texture = squares(16);
  canvas_.begin(black);
  canvas_.setView({2, 0, 0, 2, 0, 0});
  // Doubled by the view, this is 8 to 24 in pixels, the bounds looked for below.
  canvas_.setClip(Rect{4, 4, 8, 8});
  canvas_.quad(*texture, all(*texture), {}, {0, 0, 32, 32}, {});
  // Lands on 40 to 56, wholly outside the clip, so it isn't counted.
  canvas_.quad(*texture, all(*texture), {}, {20, 20, 8, 8}, {});
  const Vertex corners[] = {{{0, 0}, {}, white}, {{40, 0}, {}, white}, {{0, 9}, {}, white}};
  canvas_.triangles(nullptr, corners, std::array{0, 1, 2});
  const Image image = canvas_.read();
  canvas_.end();
  for (int y = 0; y < 64; ++y)
    for (int x = 0; x < 64; ++x)
      EXPECT_EQ(at(image, x, y) != black, x >= 8 && x < 24 && y >= 8 && y < 24) << x << ' ' << y;
  EXPECT_EQ(canvas_.quadsDrawn(), 2);  // the one outside took no time
}

TEST_F(CanvasTest, ATextureDrawnIntoShowsWhatWouldBeSeenDirectly) {
  const TexturePtr texture = squares(8);
  const auto scene = [&] {
    canvas_.quad(*texture, all(*texture), {}, {0, 0, 16, 16}, {1, 1, 1, 0.5f});
    canvas_.quad(*texture, all(*texture), {}, {4, 4, 16, 16}, {1, 1, 1, 0.25f});
    canvas_.setBlend(Blend::Add);
    canvas_.quad(*texture, all(*texture), {}, {6, 6, 16, 16}, {1, 1, 1, 0.3f});
  };
  const Color ground{0.2f, 0.4f, 0.6f, 1};
  canvas_.begin(ground);
  scene();
  const Image direct = canvas_.read();

  canvas_.begin(ground);
  // This view and the texture's place at -1 cancel out, so the pictures agree only if `drawInto`
  // gives the view back.
  canvas_.setView({1, 0, 0, 1, 1, 0});
  const TexturePtr target = Texture::target(32, 32);
  canvas_.drawInto(*target, Color{0, 0, 0, 0}, scene);
  canvas_.quad(*target, all(*target), {}, {-1, 0, 32, 32}, {});
  const Image image = canvas_.read();
  // These lie under one, two or three layers, and the last on bare ground.
  for (auto [x, y] : {std::pair{1, 1}, {5, 5}, {12, 3}, {9, 14}, {13, 13}, {20, 20}, {30, 30}})
    expectNear(at(image, x, y), at(direct, x, y), std::to_string(x) + " " + std::to_string(y));
  // Only the first quad, at half alpha, reaches this pixel.
  EXPECT_NEAR(at(target->read(), 1, 1).a, 0.5f, 0.01f);
}

TEST_F(CanvasTest, ATextureShowsWhatItWasUpdatedWith) {
  const TexturePtr texture = squares(8);
  for (int round = 0; round < 2; ++round) {  // before and after it was first drawn
    // Puts four pixels into the top row's left end and the row below, three further right the
    // second time.
    texture->update(squares(1)->read(), round * 3, 0);
    // Only its top left pixel, a red one, falls inside, in the bottom right corner.
    texture->update(squares(8)->read(), 15, 15);  // most of it outside
    canvas_.begin(black);
    canvas_.quad(*texture, all(*texture), {}, {0, 0, 16, 16}, {});
    const Image image = canvas_.read();
    EXPECT_EQ(at(image, 1 + round * 3, 15), green);
    EXPECT_EQ(at(image, 1 + round * 3, 14), white);
    EXPECT_EQ(at(image, 15, 0), red);
    EXPECT_EQ(at(image, 9, 9), green);
  }
}

TEST_F(CanvasTest, SurvivesAbsurdPlaces) {
  const TexturePtr texture = squares(2);
  const float endless = std::numeric_limits<float>::infinity(),
              none = std::numeric_limits<float>::quiet_NaN();
  // Nothing is compared in this test; each mix of these values just has to get through without a
  // crash.
  const float values[] = {0, -1, 1e-30f, 1e9f, -1e30f, endless, none};
  canvas_.begin(black);
  for (float a : values)
    for (float b : values)
      for (float turn : {0.f, 0.5f}) {
        const Affine place{a, turn, -turn, b, b, a};
        canvas_.quad(*texture, all(*texture), place, {0, 0, 4, 4}, {a, b, 1, 1});
        canvas_.quad(*texture, {a, b, b, a}, place, {a, 0, b, 4}, {});
        // A part and an area of the same size take the way that snaps to whole pixels, here with
        // parts far outside the texture.
        for (float width : {4.f, 40.f})
          for (float height : {4.f, 40.f})
            canvas_.quad(*texture, {a, b, width, height}, {}, {0, 0, width, height}, {});
        const Vertex corners[] = {
            {{a, 0}, {b, a}, white}, {{b, a}, {0, 1}, red}, {{1, b}, {a, a}, {a, b, 1, 1}}};
        canvas_.triangles(texture.get(), corners, std::array{0, 1, 2});
        // There is no corner 3, so this call has to be dropped.
        canvas_.triangles(texture.get(), corners, std::array{0, 1, 3});
        canvas_.setClip(Rect{a, b, b, a});
        canvas_.setClip({});
      }
  canvas_.end();
}

// A bit of everything.
void drawScene(Canvas& canvas, const TexturePtr& texture) {
  const Rect part = all(*texture);
  // The frame stays open on return, so that callers can read it before they end it.
  canvas.begin({0.2f, 0.3f, 0.4f, 1});
  canvas.setView({1, 0, 0, 1, 4, 4});
  canvas.quad(*texture, part, {}, {0, 0, 16, 16}, {1, 0.5f, 1, 0.5f});
  // Mirrored and enlarged to 24 pixels, so it reaches to the left from 40.
  canvas.quad(*texture, part, Affine::of({40, 0}, {-1.5f, 1.5f}, 0), {0, 0, 16, 16}, {});
  canvas.quad(*texture, part, Affine::of({60, 16}, {1, 1}, 30), {-8, -8, 16, 16}, {1, 1, 1, 0.7f});
  canvas.setClip(Rect{80, 4, 9, 9});
  canvas.quad(*texture, part, {}, {78, 0, 16, 16}, {});
  canvas.setClip({});
  float x = 0;
  for (Blend blend : {Blend::Mix, Blend::Add, Blend::Multiply, Blend::Subtract}) {
    canvas.setBlend(blend);
    canvas.quad(*texture, part, {}, {x, 30, 16, 16}, {0.8f, 0.6f, 0.4f, 0.5f});
    x += 20;
  }
  canvas.setBlend(Blend::Mix);
  // Three different colours, one of them clear, so that the shading between corners is compared as
  // well.
  const Vertex corners[] = {{{0, 55}, {}, red}, {{30, 55}, {}, {0, 1, 0, 0}}, {{0, 85}, {}, blue}};
  canvas.triangles(nullptr, corners, std::array{0, 1, 2});
  const TexturePtr target = Texture::target(20, 20);
  canvas.drawInto(*target, Color{0, 0, 0, 0}, [&] {
    // Counts from the texture's own corner, and must be gone again when the texture is drawn
    // below.
    canvas.setClip(Rect{0, 0, 15, 15});
    canvas.quad(*texture, part, {}, {2, 2, 16, 16}, {1, 1, 1, 0.5f});
  });
  canvas.quad(*target, all(*target), {}, {40, 60, 20, 20}, {});
  const FontPtr font = Font::load("/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf");
  // Starts half a pixel off, so the rounding of the line's start has to agree too.
  canvas.text(font->shape("冒険Ag", 16).glyphs, {1, 0, 0, 1, 64.5f, 60.5f}, {1, 0.9f, 0.5f, 1});
  canvas.setAddedColor(Color{0.5f, 0.5f, 0, 1});
  canvas.quad(*texture, all(*texture), {}, {100, 70, 16, 16}, {});
  canvas.setAddedColor({});
}

TEST(Canvas, AGraphicsCardDrawsWhatMemoryDoes) {
#if __has_feature(address_sanitizer)
  __lsan::ScopedDisabler drivers;  // they leave things behind
#endif
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");  // even one that only pretends to have a card
  if (SDL_Init(SDL_INIT_VIDEO) != 0) GTEST_SKIP() << "no display";
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 128, 96, 0);
  auto onCard = std::make_unique<Canvas>(window);
  if (!onCard->accelerated()) GTEST_SKIP() << "no graphics card";
  const TexturePtr texture = squares(8);
  drawScene(*onCard, texture);
  const Image drawn = onCard->read();
  onCard->end();
  onCard.reset();  // before the texture

  Canvas inMemory(128, 96);
  drawScene(inMemory, squares(8));
  const Image expected = inMemory.read();
  int different = 0;
  // Each entry is one channel of one pixel: 128 * 96 * 4 = 49,152. A difference of up to 6 out of
  // 255 passes as equal.
  for (std::size_t i = 0; i < expected.pixels.size(); ++i)
    different += std::abs(expected.pixels[i] - drawn.pixels[i]) > 6;
  EXPECT_LT(different, 100);  // of 49,152: a pixel here and there along slanted edges
  // The canvas that drew this texture by the card is gone by now; the texture must still take an
  // update and be drawn in memory.
  texture->update(squares(1)->read());
  inMemory.quad(*texture, all(*texture), {}, {0, 0, 16, 16}, {});
  SDL_DestroyWindow(window);
  SDL_Quit();
  SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
}

TEST(Canvas, ShowsItsPictureInAWindowWithoutACard) {
  // SDL's dummy driver needs no display.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  ASSERT_EQ(SDL_Init(SDL_INIT_VIDEO), 0) << SDL_GetError();
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 32, 16, SDL_WINDOW_RESIZABLE);
  {
    Canvas canvas(window);
    // The canvas has measured the window already, so `begin` has to notice the new size.
    SDL_SetWindowSize(window, 40, 20);
    canvas.begin(Color::bytes(10, 20, 30));
    EXPECT_EQ(canvas.width(), 40);
    EXPECT_EQ(canvas.height(), 20);
    canvas.end();
    const SDL_Surface* shown = SDL_GetWindowSurface(window);
    std::uint8_t r = 0, g = 0, b = 0;
    // Pixel 39 is the last of the first row, now that the window is 40 wide.
    SDL_GetRGB(static_cast<const std::uint32_t*>(shown->pixels)[39], shown->format, &r, &g, &b);
    EXPECT_EQ(std::tuple(r, g, b), std::tuple(10, 20, 30));
  }
  SDL_DestroyWindow(window);
  SDL_Quit();
  SDL_ResetHint(SDL_HINT_VIDEODRIVER);
}

TEST_F(CanvasTest, AFrameDoesNotWaitForAPictureThatIsStillBeingMade) {
  const Workers workers(1);
  std::latch gate(1);
  // The only worker stops at the gate, so the picture can't be ready while the first frame is
  // drawn.
  const TexturePtr late = Texture::from(LatePicture(8, 8, [&] {
    gate.wait();
    return Bitmap(squares(4)->read());
  }));
  const auto frame = [&] {
    canvas_.begin(black);
    canvas_.quad(*late, all(*late), {}, {0, 0, 8, 8}, white);
    const Image seen = canvas_.read();
    canvas_.end();
    return at(seen, 0, 0);
  };
  // The quad is left out rather than waited for, so the background shows.
  EXPECT_EQ(frame(), black);
  EXPECT_FALSE(canvas_.isWhole());
  // From here on the picture is a matter of time, so frames are drawn until one has it.
  gate.count_down();
  while (frame() != blue) continue;
  EXPECT_TRUE(canvas_.isWhole());
}

TEST_F(CanvasTest, PartsOfAPageComeOneByOneAndAreThereWhenTheyAreDrawnAside) {
  const Workers workers(2);
  const TexturePtr page = Texture::target(64, 64), copy = Texture::target(64, 64);
  for (int i = 0; i < 64; ++i)
    page->update(LatePicture(8, 8, [] { return Bitmap(squares(4)->read()); }), i % 8 * 8, i / 8 * 8);
  // This isn't between `begin` and `end`, so the quad waits for all 64 parts instead of being left
  // out.
  canvas_.drawInto(*copy, {}, [&] { canvas_.quad(*page, all(*page), {}, {0, 0, 64, 64}, white); });
  const Image seen = copy->read();
  for (int i = 0; i < 64; ++i) ASSERT_EQ(at(seen, i % 8 * 8, i / 8 * 8), blue) << i;
}

TEST_F(CanvasTest, WhatIsReadyBeforeItsPageStaysOnIt) {
  // One worker stands at the gate; the other must be free for the update and the job after it, or
  // `drawn` would never open.
  const Workers workers(2);
  std::latch gate(1);
  const TexturePtr page = Texture::from(LatePicture(8, 8, [&] {
    gate.wait();
    return Bitmap(8, 8);
  }));
  page->update(LatePicture(8, 8, [] { return Bitmap(squares(4)->read()); }), 0, 0);
  std::latch drawn(1);
  const Job<bool> next([&] { return drawn.count_down(), true; });  // the same worker has that done by then
  drawn.wait();
  canvas_.begin(black);
  canvas_.quad(*page, all(*page), {}, {0, 0, 8, 8}, white);
  canvas_.end();
  gate.count_down();
  // The page's own picture, clear all over, came last and must not wipe out the blue that was laid
  // on it before.
  EXPECT_EQ(at(page->read(), 0, 0), blue);
}

}  // namespace
