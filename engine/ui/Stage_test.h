/*
 * A stage for tests that draw: it sets up the managers, a small canvas and a camera, and is itself
 * the Looks and the Atlas that widgets ask. A test adds widgets with add() or box(), calls draw()
 * and compares colours with at(). These come from the image that draw() read back, so a change
 * shows only after the next draw().
 */
#pragma once
#include <gmock/gmock.h>

#include <map>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Screen.h"

// Every letter is a full square: easy to count and to see.
class BlockFont : public Font {
 public:
  const GlyphRun& shape(std::string_view line, int size, int outline) override {
    // A std::map leaves its entries in place, so the reference returned stays good while other
    // runs are added.
    GlyphRun& run = runs_[{std::string(line), size, outline}];
    if (!run.glyphs.empty()) return run;
    const auto side = static_cast<float>(size), edge = static_cast<float>(outline);
    for (std::string_view rest = line; !rest.empty();) {
      // The byte where the character begins; it has to be taken before takeCharacter() shortens
      // the rest.
      const int at = static_cast<int>(line.size() - rest.size());
      const bool blank = takeCharacter(rest) == ' ';
      // Size 10 with outline 2 gives the first letter {-2, -2, 14, 14}, while the pen still moves
      // on by 10.
      const Rect area{run.width - edge, -edge, side + 2 * edge, side + 2 * edge};
      if (!blank) run.glyphs.push_back({page_.get(), {0, 0, 1, 1}, area, at});
      run.width += side;
    }
    return run;
  }
  float ascent(int size) const override { return static_cast<float>(size); }
  float lineHeight(int size) const override { return static_cast<float>(size); }

 private:
  std::map<std::tuple<std::string, int, int>, GlyphRun> runs_;
  TexturePtr page_ = Texture::from({1, 1, {255, 255, 255, 255}});
};

// The bottom left corner of a screen, as more would take longer to look at. Its cameras show the world's
// origin in the middle of that, and one virtual pixel is one of its pixels.
struct TestStage : testing::Test, Looks, Atlas {
  // Members are built from top to bottom, so the time has to stand above the clock that takes it.
  SteppedTime time;
  Clock clock{time};
  Random random{1};
  Canvas canvas{96, 72};
  Screen screen;
  World world;
  Painter painter;
  std::map<std::string, AtlasSprite, std::less<>> sprites;
  FontPtr letters = std::make_shared<BlockFont>();
  TexturePtr white = Texture::from({1, 1, {255, 255, 255, 255}});
  Ref<Camera> camera;
  Image shown;

  TestStage() {
    screen.resize(960, 720);
    camera = addCamera("camera");
  }

  // Points to the stage without owning it, so letting go of the last such pointer deletes nothing.
  AtlasPtr atlas(std::string_view) override { return {AtlasPtr(), this}; }
  // std::less<> lets the map be searched by a string_view without making a string.
  const AtlasSprite* find(std::string_view name) const override {
    const auto at = sprites.find(name);
    return at == sprites.end() ? nullptr : &at->second;
  }
  TexturePtr texture(std::string_view) override { return white; }
  FontPtr font(std::string_view) override { return letters; }

  // The canvas is 96 x 72, so its middle lies 48 and 36 from the corner. With the camera at 432
  // 324, the left edge of its 960 is at -48 and the origin falls on that middle.
  Ref<Camera> addCamera(std::string name) { return add<Camera>(std::move(name), {}, {480 - 48, 360 - 36}); }
  template <class T>
  Ref<T> add(std::string name, Ref<SceneObject> parent = {}, Vec2 at = {}) {
    auto object = SceneObject::create(std::move(name), parent);
    object->setPosition(at);
    return object->add<T>();
  }
  Ref<Picture> box(Color color, Ref<SceneObject> parent = {}, Vec2 at = {}, Vec2 size = {10, 10}) {
    auto picture = add<Picture>("box", parent, at);
    picture->setTexture(white);
    picture->setColor(color);
    picture->setSize(size);
    return picture;
  }

  void draw() {
    canvas.begin({0, 0, 0, 1});
    painter.draw();
    shown = canvas.read();
    canvas.end();
  }
  // "RRGGBB" at a point of the world, the middle being 0 0.
  std::string at(float x, float y) const { return colorOf(shown, x, y); }
  static std::string colorOf(const Image& image, float x, float y) {
    // On 96 x 72, the point 0 0 is column 48, row 35, as rows count from the top. Nothing checks
    // the range: x has to be from -48 to below 48, y from -36 to below 36.
    const int column = image.width / 2 + static_cast<int>(std::floor(x));
    const int row = image.height / 2 - 1 - static_cast<int>(std::floor(y));
    const auto* pixel = &image.pixels[static_cast<std::size_t>(row * image.width + column) * 4];
    char text[7];
    std::snprintf(text, sizeof text, "%02x%02x%02x", pixel[0], pixel[1], pixel[2]);
    return text;
  }
};

inline constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
