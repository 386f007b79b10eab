/*
 * Measures a frame of the Painter against the same picture made of plain SDL copies. Screenful
 * builds the scene and also serves as the looks and the atlas its widgets ask for. byPainter
 * changes some widgets before each frame and counts allocations through the replaced operator new;
 * byHand works out its quads beforehand and times only their drawing.
 */
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/base/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Sprite.h"

// A frame with 2,000 widgets in 10 panels, half of them labels, and the same quads and glyphs given by hand
// to the drawing library's own software renderer.

namespace {

std::size_t allocations = 0;

constexpr int panels = 10, each = 200, side = 256;
constexpr Rect part{0, 0, 40, 20};
// Labels have odd numbers, and odd numbers modulo 5 still reach all five words.
const char* const words[] = {"攻撃力", "12,345", "レベル", "HP 980", "装備中"};

// Members are built in the order they stand in and destroyed in reverse: the clock needs the time
// before it, and the widget references go before the painter and the world.
struct Screenful : Looks, Atlas {
  SystemTime time;
  Clock clock{time};
  Canvas canvas{960, 720};
  Screen screen;
  World world;
  Painter painter;
  FontPtr letters = Font::load("/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf");
  AtlasSprite button{Texture::from(picture()), part};
  std::vector<Ref<Widget>> widgets;

  static Image picture() {
    Image image{side, side, std::vector<std::uint8_t>(side * side * 4, 255)};
    // Starts at the first alpha byte and steps 28 bytes, so every seventh pixel is see-through and
    // the texture can't pass for an opaque one.
    for (std::size_t i = 3; i < image.pixels.size(); i += 28) image.pixels[i] = 99;  // not quite solid
    return image;
  }

  explicit Screenful(bool blurred = false) {
    SceneObject::create("camera")->add<Camera>()->blurred = blurred;
    for (int p = 0; p < panels; ++p) {
      auto panel = SceneObject::create("panel")->add<Panel>();
      panel->setDepth(p);
      for (int i = 0; i < each; ++i) {
        auto object = SceneObject::create("widget", panel->object());
        object->setPosition(placeOf(p * each + i));
        if (i % 2 == 0) {
          auto sprite = object->add<Sprite>();
          sprite->setSpriteName("button");
          widgets.emplace_back(sprite);
        } else {
          auto label = object->add<Label>();
          label->setFontSize(12);
          label->setText(words[i % 5]);
          // Lifts the labels over the sprites of their panel, so that widgets with the same
          // texture can follow one another. byHand lists its quads in the same order.
          label->setDepth(1);
          widgets.emplace_back(label);
        }
        widgets.back()->setSize({40, 20});
      }
    }
  }
  static Vec2 placeOf(int i) {
    // Scatters the widgets but keeps them on the screen: x runs from -450 to 449 and y from -340
    // to 339, which leaves room for half a widget and the swing of 9 on a canvas of 960 by 720.
    // Number 100 stands at (-350, 200).
    return {static_cast<float>(i * 37 % 900) - 450, static_cast<float>(i * 53 % 680) - 340};
  }

  void draw() {
    canvas.begin({0, 0, 0, 1});
    painter.draw();
    canvas.end();
  }

  // Shares ownership with an empty pointer, so nobody deletes this object through it. It must not
  // outlive the Screenful.
  AtlasPtr atlas(std::string_view) override { return {AtlasPtr(), this}; }
  const AtlasSprite* find(std::string_view) const override { return &button; }
  TexturePtr texture(std::string_view) override { return button.texture; }
  FontPtr font(std::string_view) override { return letters; }
};

void byPainter(benchmark::State& state) {
  Screenful all(state.range(0) != 0);
  all.draw();
  // Two frames go ahead of the count, so that memory needed only at the start isn't charged to the
  // loop.
  all.draw();
  const std::size_t before = allocations;
  float turn = 0;
  for (auto _ : state) {
    turn += 0.1f;
    // Steps of ten meet even numbers only, so 200 sprites change and the labels stay as they are.
    for (std::size_t i = 0; i < all.widgets.size(); i += 10) {  // as tweens would
      const Vec2 place = Screenful::placeOf(static_cast<int>(i));
      all.widgets[i]->object()->setPosition(place + Vec2{std::sin(turn) * 9, 0});
      all.widgets[i]->setAlpha(0.9f);
    }
    all.draw();
  }
  // Guards the comparison: widgets that were skipped would make the frame look cheaper than it is.
  if (all.painter.widgetsDrawn() != panels * each) state.SkipWithError("not all widgets were drawn");
  // The sum over all timed frames, not the number for one.
  state.counters["allocations"] = static_cast<double>(allocations - before);
}

// The caller gets a texture that belongs to the renderer and goes with it.
SDL_Texture* copyOf(const Texture& texture, SDL_Renderer* renderer) {
  const Image image = texture.read();
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormat(0, image.width, image.height, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_ConvertPixels(image.width, image.height, SDL_PIXELFORMAT_RGBA32, image.pixels.data(), image.width * 4,
                    SDL_PIXELFORMAT_ARGB8888, surface->pixels, surface->pitch);
  SDL_Texture* copy = SDL_CreateTextureFromSurface(renderer, surface);
  SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_BLEND);
  SDL_FreeSurface(surface);
  return copy;
}

void byHand(benchmark::State& state) {
  Screenful all;
  SDL_Surface* target = SDL_CreateRGBSurfaceWithFormat(0, 960, 720, 32, SDL_PIXELFORMAT_RGB888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(target);
  // All words are shaped before the first copy, as a page is copied once and letters added to it
  // later would be absent.
  for (const char* word : words) all.letters->shape(word, 12);
  std::map<const Texture*, SDL_Texture*> copies;
  struct Copy {
    SDL_Texture* texture;
    SDL_Rect from, to;
  };
  std::vector<Copy> quads;
  const auto add = [&](const Texture& texture, const Rect& from, const Rect& to) {
    const auto whole = [](const Rect& r) {
      return SDL_Rect{static_cast<int>(r.x), static_cast<int>(r.y), static_cast<int>(r.width),
                      static_cast<int>(r.height)};
    };
    SDL_Texture*& copy = copies[&texture];
    if (!copy) copy = copyOf(texture, renderer);
    quads.push_back({copy, whole(from), whole(to)});
  };
  for (int p = 0; p < panels; ++p)
    for (int kind : {0, 1})  // those that share a texture together
      for (int i = kind; i < each; i += 2) {
        // Moves the origin from the middle of the canvas to its corner, where SDL counts from.
        const Vec2 place = Screenful::placeOf(p * each + i) + Vec2{480, 360};
        if (kind == 0)
          add(*all.button.texture, part, {place.x - 20, place.y - 10, 40, 20});
        else
          for (const Glyph& glyph : all.letters->shape(words[i % 5], 12).glyphs)
            add(*glyph.page, glyph.part,
                {place.x - 20 + glyph.area.x, place.y - glyph.area.top(), glyph.area.width,
                 glyph.area.height});
      }
  for (auto _ : state) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (const Copy& quad : quads) SDL_RenderCopy(renderer, quad.texture, &quad.from, &quad.to);
    // SDL gathers draw calls; without the flush their work could fall outside the measured time.
    SDL_RenderFlush(renderer);
  }
  // Frees the copied textures too. The surface goes last because the renderer draws into it.
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(target);
}

BENCHMARK(byHand)->Unit(benchmark::kMicrosecond);
BENCHMARK(byPainter)->ArgName("blurred")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace

// Counted, so that a frame that needs memory shows.
[[gnu::noinline]] void* operator new(std::size_t size) {
  // The standard array and nothrow forms end up here by default, so they are counted as well.
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Pairs with the malloc above; both must be replaced together.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
