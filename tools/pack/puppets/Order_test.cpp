/*
 * Runs whole scripts through the packer in memory and looks at the files that come out. The
 * fixture is its own Sources: a test writes the text of "puppets/a.txt", whose blocks mostly build
 * on the doll, and pack makes the orders of all blocks. Results are checked as decoded pixels, as
 * decoded models or as the message of the refusal. The last test compares recipes and makes no
 * files.
 */
#include "tools/pack/puppets/Order.h"

#include <gmock/gmock.h>

#include "engine/puppet/Model.h"
#include "engine/puppet/Pose.h"

namespace {

using namespace pack::puppets;
using testing::ElementsAre;
using testing::HasSubstr;

// A body of 20 x 20 on the origin, and a half clear hand of 10 x 10 far outside the viewBox.
const char* const dollDrawing = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16">
<style>.main{fill:#f00}</style>
<g id="body"><rect class="main" x="-10" y="-20" width="20" height="20"/></g>
<g id="hand"><rect opacity=".5" x="-110" y="-20" width="10" height="10"/></g>
<g id="body-hurt" display="none"><path class="main-dark" d="M-10-20h20v20h-20z"/></g>
</svg>)";

// The face is a square of 20 around (0, -10), which is just the body's rectangle, so a face
// picture is filled with the body's colour.
const std::string dollText = R"([doll]
part hand body -10 -10   # its parent comes later
part body - 0 0
face body 0 -10 20
draw doll
)";

// Each test gets a fresh fixture, so changes to `content` don't reach the next one.
struct PuppetOrders : testing::Test, pack::Sources {
  std::map<std::string, std::string> content{{"puppets/doll.svg", dollDrawing},
                                             {"puppets/doll.txt", dollText}};

  std::optional<std::string> readIfThere(const std::string& file) override {
    return content.contains(file) ? std::optional(content[file]) : std::nullopt;
  }
  // Ignores what is asked for and lists both scripts, so "puppets/a.txt" has to be in `content`
  // before a Script is read.
  std::vector<std::string> files(const std::string&, const std::string&) override {
    return {"puppets/a.txt", "puppets/doll.txt"};
  }

  // The result is sorted by path, which lets a test compare a whole list. Of two orders with the
  // same path the later one stays.
  std::map<std::string, Bytes> pack(const std::string& text) {
    content["puppets/a.txt"] = text;
    const Script script(*this);
    std::map<std::string, Bytes> made;
    for (const auto& [_, block] : script.blocks())
      for (const Order& order : ordersOf(script, block))
        for (auto& [path, file] : make(script, order, *this)) made[path] = file;
    return made;
  }
  // The try spans the whole function, so a refusal while reading the script, expanding orders or
  // making files ends up in the same "file:line: text" form.
  std::string mistakeIn(const std::string& text) try {
    pack(text);
    return "none";
  } catch (const pack::Mistake& mistake) {
    return mistake.file + ":" + std::to_string(mistake.line) + ": " + mistake.text;
  }
};

// Gives red, green, blue and alpha as eight hex digits; the ninth char holds the closing zero.
std::string colorAt(const Bytes& png, int x, int y) {
  const Image image = *Image::decode(png);
  const auto* pixel = &image.pixels[4 * (y * image.width + x)];
  char text[9];
  std::snprintf(text, sizeof text, "%02x%02x%02x%02x", pixel[0], pixel[1], pixel[2], pixel[3]);
  return text;
}

}  // namespace

// [kind] has no number and so makes only "plain". [first 1] makes 10*1+0 and 10*1+1, padded to
// "010" and "011". The block named by `each` is joined last, so "blue" wins over the green of
// [second 2], while "as_drawn" changes nothing.
TEST_F(PuppetOrders, HeirsMakeWhatTheirParentsOrderInTheirOwnColours) {
  const auto made = pack(R"([kind] doll
picture icon_{10*n+i:3} 8 8 face each as_drawn blue
sprite plain 8 8 face
[as_drawn]
[blue]
colors main #00f
[first 1] kind
[second 2] kind
colors main #00ff00
)");
  std::vector<std::string> seen;
  for (const auto& [path, file] : made) seen.push_back(path + " " + colorAt(file, 4, 4));
  EXPECT_THAT(seen, ElementsAre("icon_010.png ff0000ff", "icon_011.png 0000ffff", "icon_020.png 00ff00ff",
                                "icon_021.png 0000ffff", "sprites/plain.png ff0000ff"));
}

// Hand and body together span x from -110 to 10 and are 20 high, so with no margin they fill 120 x
// 20 at scale 1. The hand takes the first 10 columns and only the upper 10 rows; mirrored, it
// takes the last columns, and row 17 there is empty. Half of 255 may round to 7f or 80.
TEST_F(PuppetOrders, APictureHoldsTheWholePoseAndCanLookTheOtherWay) {
  auto made = pack("[a] doll\npicture right 120 20 margin 0\npicture left 120 20 margin 0 mirror\n");
  EXPECT_EQ(colorAt(made["right.png"], 110, 10), "ff0000ff");
  EXPECT_THAT(colorAt(made["right.png"], 5, 5), testing::AnyOf("0000007f", "00000080"));
  EXPECT_EQ(colorAt(made["left.png"], 10, 10), "ff0000ff");
  EXPECT_EQ(colorAt(made["left.png"], 110, 17), "00000000");
}

// Only [big 7] has a number for "m{n}_", so the models are its own: its stance with x 3 replaces
// the inherited one, and its zoom doubles all places.
TEST_F(PuppetOrders, ModelsMoveAsWrittenOverTheStanceOfTheHeir) {
  auto made = pack(R"([moves] doll
pose stance
pose far
  body x 40
clip wait 60
clip attack 20
  with stance
  frames 0  10lin  20
  poses  -  far    -
  body,-hand y 0 . 8
  body cell 5:body-hurt
  hits 4 10
clip skill = attack
  cures 12
[big 7] moves
zoom 2
pose stance
  body x 3
models m{n}_
)");
  const auto rests = puppet::Model::decode(made["m7_0.puppet"]),
             blows = puppet::Model::decode(made["m7_1.puppet"]);
  // No clip here belongs to the third template, yet its file is made.
  ASSERT_TRUE(rests && blows && made.contains("m7_2.puppet"));
  const puppet::Rig& rig = blows->rig;
  EXPECT_EQ(rests->rig.clipNumber("attack"), -1);
  EXPECT_EQ(rig.clipNumber("wait"), -1);

  const int body = rig.partNumber("body"), hand = rig.partNumber("hand");
  puppet::Pose pose;
  pose.take(rig, rig.clipNumber("attack"), 5);
  // Frame 5 is halfway on the linear way to "far", so 20 of its 40 is added to the 3 of the
  // stance, and the zoom doubles the sum.
  EXPECT_FLOAT_EQ(pose[body].place({}).x, 2 * (3 + 20));
  EXPECT_THAT(pose.shown(), ElementsAre(hand, body));
  pose.take(rig, rig.clipNumber("attack"), 20);
  // At the last frame "far" is gone and y is 8, which gives -16 after the zoom, as y is turned
  // over. The hand gets the negated value, which cancels the move of the body it hangs on.
  EXPECT_EQ(pose[body].place({}), (Vec2{6, -16}));
  EXPECT_EQ(pose[hand].place({}), (Vec2{6, 0}));

  const puppet::Cell* cell = blows->slots[0].find(pose[body].cell, rig.parts[body].cell);
  ASSERT_TRUE(cell);
  // The cell is cut although the drawing marks it with display="none".
  EXPECT_EQ(cell->name, "body-hurt");
  EXPECT_NEAR(puppet::areaOf(*cell).x, -10, 0.5);
  EXPECT_NEAR(puppet::areaOf(*cell).height, 20, 1);

  const auto keysOf = [&](const char* label) {
    std::string keys;
    for (const auto& key : rig.clip(rig.clipNumber(label))->data)
      keys += std::to_string(key.frame) + " " + key.part + " " + std::to_string(*key.number) + ", ";
    return keys;
  };
  // HITNO counts down to 0 at the last hit. "skill" borrows the movement of "attack" but not its
  // hits, so only its own cure is left.
  EXPECT_EQ(keysOf("attack"), "4 HITNO 1, 4 HITTYPE 1, 10 HITNO 0, 10 HITTYPE 1, ");
  EXPECT_EQ(keysOf("skill"), "12 HITNO 0, 12 HITTYPE 0, ");
}

TEST_F(PuppetOrders, MistakesAreRefusedWithFileAndLine) {
  const std::pair<const char*, const char*> texts[] = {
      {"[b] nobody", "a.txt:3: there is no block [nobody]"},
      {"draw nothing", "a.txt:3: there is no drawing"},
      {"colours main #fff", "a.txt:3: \"colours\" means nothing"},
      {"part body hand 0 0", "its own ancestor"},
      {"clip x 9\n  foot turn 3", "a.txt:4: there is no part \"foot\""},
      {"clip x 9\n  frames 0 4 8\n  body x 1 2", "a.txt:5: 2 values stand under 3 frames"},
      {"clip x 9\n  body x 5:1 2:0", "a.txt:4: the frames must rise"},
      {"clip x 9\n  hits 9", "a.txt:4: 9 is no whole number from 0 to 8"},
      {"clip x 9\n  with x", "a.txt:4: \"x\" is made of itself"},
      {"picture p 8 8 pose dance 0", "a.txt:3: there is no clip"}};
  for (const auto& [text, mistake] : texts)
    EXPECT_THAT(mistakeIn(std::string("[a] doll\nmodel m\n") + text), HasSubstr(mistake));

  // The second path is valid: "015" holds the two arc flags 0 and 1 and then a 5, and "-2.5.5" is
  // two numbers.
  const std::pair<const char*, const char*> drawings[] = {
      {R"(<path d="M0 0C1 2 3 4 5Z"/>)", "doll.svg:2: the path is broken"},
      {R"(<path d="M0 0a5 5 0 015 5l1-2.5.5 1e1z"/>)", "none"},
      {R"svg(<path fill="url(#gone)"/>)svg", "doll.svg:2: the drawing has no"},
      {R"(<g id="a"/><g id="a"/>)", "doll.svg:2: the id"},
      {"<g <", "doll.svg:2: "}};
  for (const auto& [inside, mistake] : drawings) {
    content["puppets/doll.svg"] =
        std::string("<svg xmlns=\"http://www.w3.org/2000/svg\">\n") + inside + "</svg>";
    EXPECT_THAT(mistakeIn("[a] doll\ntexture t"), HasSubstr(mistake));
  }
}

TEST_F(PuppetOrders, TheRecipeChangesWithAllThatIsInheritedAndWithNothingElse) {
  const auto recipe = [&](const std::string& palette, const std::string& stranger) {
    // The stranger [c] stands before [b], so its extra line also moves the palette down. The
    // recipe must not change with line numbers, spacing or comments.
    content["puppets/a.txt"] = "[c]\n" + stranger + "\n[b]\n" + palette + "\n[a] doll\ntexture t each b";
    const Script script(*this);
    return recipeOf(script, ordersOf(script, script.blocks().at("a"))[0]);
  };
  EXPECT_EQ(recipe("colors main #fff", ""), recipe("colors  main #fff  # white", "zoom 2\nzoom 3"));
  EXPECT_NE(recipe("colors main #fff", ""), recipe("colors main #ffe", ""));
}
