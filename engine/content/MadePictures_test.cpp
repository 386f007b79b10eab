/*
 * Checks that pictures and sprites are made by the first rule that fits their name, that bad rules
 * become log lines, that kept pictures are reused, and how PictureAtlas packs sprites. The drawing
 * used here fills the whole sheet with the look's colour and counts its calls, so one pixel tells
 * which rule applied and the counter tells whether a picture was drawn or found again.
 */
#include "engine/content/MadePictures.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Content_test.h"
#include "engine/content/PictureAtlas.h"
#include "engine/draw/Canvas.h"

namespace {

using testing::ElementsAre;

// The colour in the middle.
std::array<int, 4> middle(const Image& image) {
  // Four bytes a pixel, rows one after another: for 20 by 8 the middle is pixel 4 * 20 + 10 = 90,
  // at byte 360.
  const auto* pixel =
      &image.pixels[static_cast<std::size_t>((image.height / 2) * image.width + image.width / 2) * 4];
  return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

int drawn = 0;

void drawPlain(Sketch& sheet, const Look& look) {
  sheet.fill(box(sheet.area()), look.color);
  ++drawn;
}

// Any name but "doodle" gets the same drawing, so "tile", "shade" and "plain" differ in nothing.
const Drawings plain{[](std::string_view name) { return name == "doodle" ? nullptr : drawPlain; }};

TEST(MadePictures, FollowTheFirstRuleThatFitsTheirName) {
  const MadePictures made("rules", R"(<pictures red="#ff0000" grey="#808080">
    <picture name="icon_##*" draw="tile" size="16"/>
    <sprite name="bar_*" draw="shade" size="20 8" border="4 2" color="red"/>
    <sprite name="*_bar" draw="shade" size="4" color="#0000ff80"/>
    <word is="off gone" color="grey"/>
  </pictures>)",
                          plain);
  // Fits both sprite rules; the size, border and red show that the earlier one won.
  const auto bar = made.sprite("bar_1_bar");
  ASSERT_TRUE(bar);
  EXPECT_EQ(bar->image.width, 20);
  EXPECT_EQ(bar->image.height, 8);
  EXPECT_EQ(bar->border, (Vec2{4, 2}));
  EXPECT_THAT(middle(bar->image), ElementsAre(255, 0, 0, 255));
  EXPECT_THAT(middle(made.sprite("bar_off")->image), ElementsAre(128, 128, 128, 255));
  // "office" merely begins with "off", so the word rule leaves the colour alone; 80 in hex is
  // alpha 128.
  EXPECT_THAT(middle(made.sprite("office_bar")->image), ElementsAre(0, 0, 255, 128));

  EXPECT_FALSE(made.sprite("icon_01"));
  EXPECT_FALSE(made.picture("icon_x1"));
  // The rule names no colour, so the number chooses: 01 and 02 differ, while 01 and 01_x agree.
  const Image one = *made.picture("icon_01"), two = *made.picture("icon_02");
  EXPECT_EQ(one.pixels, made.picture("icon_01_x")->pixels);
  EXPECT_NE(one.pixels, two.pixels);
}

TEST(MadePictures, MistakesInTheRulesAreLines) {
  std::vector<std::string> lines;
  Log::setSink([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
  const MadePictures made("rules", R"(<pictures>
    <picture name="a" draw="doodle" size="16"/>
    <picture name="a" draw="tile" size="0"/>
    <picture draw="tile" size="16"/>
    <sound/>
    <picture name="a" draw="tile" size="16"/>
  </pictures>)",
                          plain);
  MadePictures("broken", "<pictures>");
  // The sink writes to a local vector, so it has to go before the test ends.
  Log::setSink({});
  EXPECT_THAT(lines, ElementsAre("rules:2: there is no drawing \"doodle\"", "rules:3: a picture needs a size",
                                 "rules:4: it isn't said for which names this is",
                                 "rules:5: there is no element <sound>", testing::StartsWith("broken:1: ")));
  EXPECT_TRUE(made.picture("a"));
}

TEST_F(TestContent, AMadeSpriteIsKeptForLaterRunsUntilItsRuleChanges) {
  const auto run = [&](const std::string& color) {
    write("pictures.xml",
          "<pictures><sprite name='*' draw='plain' size='4' color='" + color + "'/></pictures>");
    Resources later({folder});
    later.drawWith(plain, folder);
    drawn = 0;
    const AtlasSprite* sprite = later.atlas()->find("bar");
    // The pair takes `drawn` by reference and copies it after read() has returned. Column 2 of row
    // 2 on the 1024 wide page lies inside the sprite, which starts at 1, 1 behind its frame.
    return std::pair(drawn, int{sprite->texture->read().pixels[(2 * 1024 + 2) * 4]});
  };
  EXPECT_EQ(run("#ff0000"), std::pair(1, 255));
  EXPECT_EQ(run("#ff0000"), std::pair(0, 255));
  EXPECT_EQ(run("#400000"), std::pair(1, 64));

  for (const std::string& name : listFolder(folder))
    if (name.ends_with(".png")) {
      removeFile(folder / name);
      createFolders(folder / name);  // which nobody can read as a file
    }
  EXPECT_EQ(run("#ff0000"), std::pair(1, 255));
}

TEST(MadePictures, SpritesShareAPageWithoutTouchingEachOther) {
  Canvas canvas(8, 8);
  const PictureAtlas atlas([](std::string_view name) -> std::optional<PictureAtlas::Drawing> {
    if (name == "none") return {};
    const int side = name == "large" ? 600 : 100 + static_cast<int>(name.size());
    const auto shade = static_cast<std::uint8_t>(name.back());
    return PictureAtlas::Drawing{
        Image{side, side, std::vector<std::uint8_t>(static_cast<std::size_t>(side * side) * 4, shade)}, {}};
  });
  EXPECT_FALSE(atlas.find("none"));
  const AtlasSprite* first = atlas.find("0");
  EXPECT_EQ(atlas.find("0"), first);
  EXPECT_NE(atlas.find("large")->texture, first->texture);

  std::vector<const AtlasSprite*> all;
  // Sides run from 102 to 112, and two more with the frame. At most 9 fit in a row and 4 rows on a
  // page, so 200 sprites must spill onto further pages.
  for (int i = 0; i < 200; ++i)
    all.push_back(atlas.find(std::string(static_cast<std::size_t>(i % 9 + 1), 'a') + std::to_string(i)));
  EXPECT_EQ(all[0]->texture, first->texture);
  EXPECT_NE(all[199]->texture, first->texture);
  for (auto* a : all)
    for (auto* b : all) {
      // Strictly less, because the two frames between neighbours leave a gap.
      const bool apart = a->part.right() < b->part.x || b->part.right() < a->part.x ||
                         a->part.top() < b->part.y || b->part.top() < a->part.y;
      ASSERT_TRUE(a == b || a->texture != b->texture || apart);
    }
  for (auto* sprite : all) ASSERT_TRUE(sprite->part.right() < 1024 && sprite->part.top() < 1024);
}

}  // namespace
