/*
 * Times two ways of drawing small textured quads: SDL's software renderer and the canvas working
 * in memory. Both take the same texture, the same parts of it and the same list of places, so that
 * their numbers can be compared kind by kind. Making the texture lies outside the timed loops,
 * while clearing the screen lies inside.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/draw/Canvas.h"

// The same 2,000 quads by the drawing library's own software renderer, in its fastest way, and by the canvas.

namespace {

constexpr int count = 2000, screenWidth = 960, screenHeight = 720, side = 512;

struct Quads {
  int width, height;  // of each part of the texture
  float scale = 1;
  float degrees = 0;
  Color color;
};

const Quads kinds[] = {
    {40, 20},        {40, 20, 1, 0, {1, 0.8f, 0.4f, 1}},    {40, 20, 1, 0, {1, 1, 1, 0.5f}}, {40, 20, 1.25f},
    {40, 20, 1, 30}, {14, 16, 1, 0, {0.3f, 0.2f, 0.1f, 1}},  // as large as letters
};
const char* const names[] = {"plain", "tinted", "faded", "scaled", "turned", "letters"};

// Rings with soft edges, one in each part, so that some pixels are clear, some solid and some between.
Image rings(const Quads& quads) {
  // White and solid all over at first; the loop only sets alpha.
  Image image{side, side, std::vector<std::uint8_t>(side * side * 4, 255)};
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      const float across = static_cast<float>(x % quads.width) - static_cast<float>(quads.width) / 2;
      const float down = static_cast<float>(y % quads.height) - static_cast<float>(quads.height) / 2;
      const float away = std::abs(std::hypot(across, down) - static_cast<float>(quads.height) / 3);
      // Solid up to 1.5 pixels from the circle and clear from 2.5 on; at 2 pixels away alpha is
      // 0.5 * 255, cut to 127.
      image.pixels[static_cast<std::size_t>(y * side + x) * 4 + 3] =
          static_cast<std::uint8_t>(std::clamp(2.5f - away, 0.f, 1.f) * 255);
    }
  return image;
}

template <class Draw>
void each(const Quads& quads, Draw draw) {
  for (int i = 0; i < count; ++i) {
    // Walks through 12 columns and 20 rows of parts. The largest parts, 40 by 20, take up 480 by
    // 400, which fits the texture's 512.
    const int column = i % 12, row = i / 12 % 20;
    // The factors scatter the quads, and the limits keep upright ones on the screen: at 1.25 times
    // its size one reaches at most 899 + 50 = 949 of 960.
    draw(Rect{static_cast<float>(column * quads.width), static_cast<float>(row * quads.height),
              static_cast<float>(quads.width), static_cast<float>(quads.height)},
         Vec2{static_cast<float>(i * 37 % 900), static_cast<float>(i * 53 % 680)});
  }
}

void byHand(benchmark::State& state) {
  const Quads& quads = kinds[state.range(0)];
  SDL_Surface* screen =
      SDL_CreateRGBSurfaceWithFormat(0, screenWidth, screenHeight, 32, SDL_PIXELFORMAT_RGB888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen);
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, side, side);
  const Image image = rings(quads);
  std::vector<std::uint32_t> pixels(side * side);
  // The image has bytes with red first, while the texture wants 0xAARRGGBB numbers.
  SDL_ConvertPixels(side, side, SDL_PIXELFORMAT_RGBA32, image.pixels.data(), side * 4,
                    SDL_PIXELFORMAT_ARGB8888, pixels.data(), side * 4);
  SDL_UpdateTexture(texture, nullptr, pixels.data(), side * 4);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  const auto channel = [](float value) { return static_cast<Uint8>(value * 255); };
  SDL_SetTextureColorMod(texture, channel(quads.color.r), channel(quads.color.g), channel(quads.color.b));
  SDL_SetTextureAlphaMod(texture, channel(quads.color.a));
  for (auto _ : state) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    each(quads, [&](const Rect& part, Vec2 place) {
      const SDL_Rect from{static_cast<int>(part.x), static_cast<int>(part.y), quads.width, quads.height};
      const SDL_FRect to{place.x, place.y, part.width * quads.scale, part.height * quads.scale};
      if (quads.degrees == 0)
        SDL_RenderCopyF(renderer, texture, &from, &to);
      else
        SDL_RenderCopyExF(renderer, texture, &from, &to, quads.degrees, nullptr, SDL_FLIP_NONE);
    });
    // SDL may collect drawing commands; this has them carried out within the measured time.
    SDL_RenderFlush(renderer);
  }
  // Takes the texture with it, and goes before the surface that it draws on.
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(screen);
  state.SetLabel(names[state.range(0)]);
}

void byCanvas(benchmark::State& state) {
  const Quads& quads = kinds[state.range(0)];
  Canvas canvas(screenWidth, screenHeight);
  const TexturePtr texture = Texture::from(rings(quads));
  for (auto _ : state) {
    canvas.begin({0, 0, 0, 1});
    each(quads, [&](const Rect& part, Vec2 place) {
      canvas.quad(*texture, part, Affine::of(place, {quads.scale, quads.scale}, quads.degrees),
                  {0, 0, part.width, part.height}, quads.color);
    });
    // There is no window, so this shows nothing and adds next to no time.
    canvas.end();
  }
  state.SetLabel(names[state.range(0)]);
}

// The range is the index into `kinds` and `names`, so it must change along with them.
BENCHMARK(byHand)->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);
BENCHMARK(byCanvas)->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);

}  // namespace
