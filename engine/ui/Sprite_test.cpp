#include "engine/ui/Sprite.h"

#include "engine/ui/Stage_test.h"

namespace {

struct Sprites : TestStage {
  Ref<Sprite> sprite;

  Sprites() {
    // Three columns and rows of one pixel each, in a larger texture: red, green, blue from the left; the top
    // row is white.
    Image image{5, 5, std::vector<std::uint8_t>(100, 99)};
    for (int i = 0; i < 9; ++i) {
      auto* pixel = &image.pixels[static_cast<std::size_t>((1 + i / 3) * 5 + 1 + i % 3) * 4];
      for (int channel = 0; channel < 3; ++channel) pixel[channel] = i < 3 || channel == i % 3 ? 255 : 0;
      pixel[3] = 255;
    }
    sprites["flag"] = {Texture::from(image), {1, 1, 3, 3}, 1, 1, 1, 1};
    sprite = add<Sprite>("sprite");
    sprite->setSpriteName("flag");
    sprite->setSize({30, 30});
  }

  // The colours on a line from the left to the right end, a letter for each third.
  std::string row(float y) {
    draw();
    std::string colors;
    for (float x : {-14.f, 0.f, 14.f}) colors += letter(at(x, y));
    return colors;
  }
  // By whether each channel is there or not: between two pixels of the texture colours mix.
  static char letter(const std::string& color) {
    int channels = 0;
    for (std::size_t i : {0u, 2u, 4u}) channels = channels * 2 + (color[i] > '7');
    return ".bg?r??w"[channels];
  }
};

TEST_F(Sprites, AreDrawnWhole) {
  EXPECT_EQ(row(-14), "rgb");
  EXPECT_EQ(row(14), "www");
  sprite->mirrored = true;
  EXPECT_EQ(row(-14), "bgr");
  sprite->useOwnSize();
  EXPECT_EQ(sprite->size(), (Vec2{3, 3}));
  sprite->setSpriteName("");
  EXPECT_EQ(row(0), "...");
  sprite->setSpriteName("nothing");
  EXPECT_EQ(row(0), "...");
}

TEST_F(Sprites, KeepTheirBordersWhenSliced) {
  sprite->fill = SpriteFill::Sliced;
  draw();
  std::string across, up;
  for (float i : {-15.f, -14.f, 13.f, 14.f}) {
    across += letter(at(i, 0));
    up += letter(at(0, i));
  }
  EXPECT_EQ(across, "rggb");
  EXPECT_EQ(up, "gggw");
}

TEST_F(Sprites, RepeatWhenTiled) {
  sprite->fill = SpriteFill::Tiled;
  sprite->setSize({31, 31});
  sprite->setPivot({0, 0});
  draw();
  std::string line;
  for (float x = 0; x < 32; ++x) line += letter(at(x, 0));
  EXPECT_EQ(line, "rgbrgbrgbrgbrgbrgbrgbrgbrgbrgbr.");
  EXPECT_EQ(at(0, 30), "ff0000");
  EXPECT_EQ(at(0, 29), "ffffff");
}

TEST_F(Sprites, FillByAmount) {
  struct Case {
    FillFrom from;
    std::string low, high;
  };
  sprite->fill = SpriteFill::Partly;
  sprite->fillAmount = 0.6f;
  for (const Case& c : {Case{FillFrom::Left, "rg.", "ww."}, Case{FillFrom::Right, ".gb", ".ww"},
                        Case{FillFrom::Bottom, "rgb", "..."}, Case{FillFrom::Top, "...", "www"}}) {
    sprite->fillFrom = c.from;
    EXPECT_EQ(row(-14), c.low);
    EXPECT_EQ(row(14), c.high);
  }
  sprite->fillAmount = -1;
  EXPECT_EQ(row(14), "...");
}

}  // namespace
