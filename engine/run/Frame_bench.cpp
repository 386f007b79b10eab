/*
 * Measures what a frame of a busy, headless screen costs and sets it beside the bare drawing
 * library. The same client of 2000 widgets, 200 of them moving, serves each benchmark; it is built
 * and warmed up before the timed loop. The first benchmark also fails if a frame allocates, which
 * it learns from a replaced operator new. The second takes icons, font and places from the client
 * but draws without its engine, and the third adds a hidden tree that must not be visited.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/draw/Canvas.h"
#include "engine/motion/TweenKinds.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"

namespace {
// Grows over the whole program and is never reset, so only the difference between two readings
// means something.
std::size_t allocations = 0;
}
// Replaces the global operator, and the standard array form comes through here, too. What a C
// library gets from malloc directly isn't counted.
[[gnu::noinline]] void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Has to be free, since the memory above comes from malloc.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

constexpr int panelCount = 10, widgetsPerPanel = 200, tweensPerPanel = 20, columns = 20, fontSize = 14;
constexpr Vec2 widgetSize{40, 20};

// A sheet of icons with soft edges.
Image iconSheet() {
  Image sheet{200, 200, {}};
  for (int y = 0; y < sheet.height; ++y)
    for (int x = 0; x < sheet.width; ++x) {
      // Distance to the nearest border of a 40 by 20 icon. Alpha grows with it: 60 at the border,
      // then 140, 220 and, capped, 255.
      const int edge = std::min({x % 40, 39 - x % 40, y % 20, 19 - y % 20});
      for (int value : {x, y, 200, std::min(255, 60 + edge * 80)})
        sheet.pixels.push_back(static_cast<std::uint8_t>(value));
    }
  return sheet;
}
// Five icons in a row, ten rows, then again from the start: 7 gives column 2, row 1, so {80, 20,
// 40, 20}.
Rect iconAt(int i) { return {static_cast<float>(i % 5 * 40), static_cast<float>(i / 5 % 10 * 20), 40, 20}; }
std::string textOf(int i) { return "力" + std::to_string(100 + i % 50); }
// The middle of a widget, counted from the screen's middle. Widget 21 of panel 0 is in column 1,
// row 1, at -394, -234. Panels lie only 1 and 6 apart, so their widgets overlap, yet the last one,
// at 443, 348, still fits on the screen.
Vec2 placeOf(int panel, int i) {
  return {static_cast<float>(i % columns * 46 - 440 + panel),
          static_cast<float>(i / columns * 66 - 300 + panel * 6)};
}

// A busy screen: icons and texts in turn, a tenth of them moving.
struct Client {
  // Comes before the engine, which keeps its address and moves it on each frame, and so outlives
  // it.
  SteppedTime time;
  Engine engine{[this] {
    EngineOptions options;
    options.headless = true;
    options.time = &time;
    return options;
  }()};
  TexturePtr icons = Texture::from(iconSheet());

  Client() {
    SceneObject::create("camera")->add<Camera>();
    for (int p = 0; p < panelCount; ++p) {
      auto panel = SceneObject::create("panel");
      panel->add<Panel>()->setDepth(p);
      for (int i = 0; i < widgetsPerPanel; ++i) addWidget(panel, p, i);
    }
    // Starts and whatever is made on first use are over before anything is measured; else their
    // allocations would count as those of a frame.
    for (int i = 0; i < 100; ++i) engine.frame();
  }

  void addWidget(Ref<SceneObject> panel, int p, int i) {
    auto object = SceneObject::create("widget", panel);
    object->setPosition(placeOf(p, i));
    if (i % 2 == 0) {
      auto picture = object->add<Picture>();
      picture->setTexture(icons);
      picture->setPart(iconAt(i));
      picture->setSize(widgetSize);
    } else {
      auto label = object->add<Label>();
      label->setText(textOf(i));
      label->setFontSize(fontSize);
      label->setSize(widgetSize);
    }
    // Every tenth widget moves, 20 in a panel. Those numbers are even, so the moving ones are all
    // pictures.
    if (i % (widgetsPerPanel / tweensPerPanel) != 0) return;
    auto tween = object->add<TweenPosition>();
    tween->from = placeOf(p, i);
    tween->to = tween->from + Vec3{10, 0};
    tween->style = TweenStyle::PingPong;
    tween->play();
  }
};

void frameOfTheEngine(benchmark::State& state) {
  Client client;
  const std::size_t before = allocations;
  for (auto _ : state) client.engine.frame();
  // Read before the counters are set, as their map allocates by itself.
  const std::size_t made = allocations - before;
  state.counters["widgets"] = Painter::get().widgetsDrawn();
  state.counters["quads"] = Canvas::get().quadsDrawn();
  state.counters["allocations"] = static_cast<double>(made);
  if (made != 0) state.SkipWithError("frames in which only tweens run must not allocate");
}
BENCHMARK(frameOfTheEngine)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

// The drawing library given the same quads and glyphs by hand, sorted by texture.
struct ByHand {
  struct Quad {
    SDL_Texture* texture;
    SDL_Rect from, to;
  };
  SDL_Surface* screen = SDL_CreateRGBSurfaceWithFormat(0, 960, 720, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen);
  std::vector<Quad> quads;
  std::map<const Texture*, SDL_Texture*> textures;

  ~ByHand() {
    SDL_DestroyRenderer(renderer);  // and its textures
    SDL_FreeSurface(screen);
  }

  SDL_Texture* native(const Texture& texture) {
    // A reference into the map, null at first; setting it below is what remembers the texture for
    // the next quad.
    SDL_Texture*& made = textures[&texture];
    if (made) return made;
    Image image = texture.read();
    // Borrows the image's pixels without copying them, so the image must last until this surface
    // is freed.
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.width, image.height,
                                                             32, image.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_Surface* fitting = SDL_ConvertSurfaceFormat(pixels, SDL_PIXELFORMAT_ARGB8888, 0);
    made = SDL_CreateTextureFromSurface(renderer, fitting);
    SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
    SDL_FreeSurface(fitting);
    SDL_FreeSurface(pixels);
    return made;
  }
  // `area` is counted from the screen's middle, y up.
  void add(const Texture& texture, const Rect& part, const Rect& area) {
    const auto whole = [](float x) { return static_cast<int>(std::lround(x)); };
    // The library counts from the top left, y down. An area {-460, -310, 40, 20} has its top at
    // -290 and lands at 20, 650.
    quads.push_back({native(texture),
                     {whole(part.x), whole(part.y), whole(part.width), whole(part.height)},
                     {whole(480 + area.x), whole(360 - area.top()), whole(area.width), whole(area.height)}});
  }
};

void sameQuadsByHand(benchmark::State& state) {
  Client client;
  ByHand hand;
  const FontPtr font = Looks::get().font("");
  for (int p = 0; p < panelCount; ++p)
    for (int i = 0; i < widgetsPerPanel; i += 2) {
      const Vec2 at = placeOf(p, i) - widgetSize / 2;
      hand.add(*client.icons, iconAt(i), {at.x, at.y, widgetSize.x, widgetSize.y});
    }
  // Texts follow in a loop of their own, so that the texture doesn't change between icon and text
  // 2000 times a frame.
  for (int p = 0; p < panelCount; ++p)
    for (int i = 1; i < widgetsPerPanel; i += 2) {
      const GlyphRun run = font->shape(textOf(i), fontSize);
      const Vec2 at = placeOf(p, i) - Vec2{run.width / 2, 5};
      for (const Glyph& glyph : run.glyphs)
        hand.add(*glyph.page, glyph.part,
                 {at.x + glyph.area.x, at.y + glyph.area.y, glyph.area.width, glyph.area.height});
    }
  for (auto _ : state) {
    SDL_SetRenderDrawColor(hand.renderer, 0, 0, 0, 255);
    SDL_RenderClear(hand.renderer);
    for (const auto& quad : hand.quads) SDL_RenderCopy(hand.renderer, quad.texture, &quad.from, &quad.to);
    // The library may queue its commands; this has them carried out within the measured round.
    SDL_RenderFlush(hand.renderer);
  }
  state.counters["quads"] = static_cast<double>(hand.quads.size());
}
BENCHMARK(sameQuadsByHand)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

// A hidden tree costs nothing, however large.
struct Busy : Component {
  void update() override {}
};
void frameBesideHiddenTree(benchmark::State& state) {
  Client client;
  auto hidden = SceneObject::create("hidden");
  hidden->setActive(false);
  for (std::int64_t i = 0; i < state.range(0); ++i) {
    auto object = SceneObject::create("object", hidden);
    object->add<Picture>()->setTexture(client.icons);
    object->add<Busy>();
  }
  for (auto _ : state) client.engine.frame();
  // The visible client runs no updates, so a single one would come from a hidden Busy. Likewise
  // only its own 10 * 200 widgets may be drawn.
  if (World::get().updatesRun() != 0 || Painter::get().widgetsDrawn() != panelCount * widgetsPerPanel)
    state.SkipWithError("hidden objects were visited");
}
BENCHMARK(frameBesideHiddenTree)->Arg(0)->Arg(10'000)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

}  // namespace
