/*
 * Runs LayoutReader on layouts held in a map, with two small component types and a log sink that
 * collects the problems. Each test writes its files, reads one through the fixture and checks the
 * resulting tree. The tests compare the problems with an exact list in most places, so an
 * unexpected line fails as surely as a missing one.
 */
#include "engine/content/LayoutReader.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

namespace {

using testing::ElementsAre;

enum class Fit { Plain, Sliced };
// The names stand in the order of the enumerators, which is how "sliced" comes to mean
// Fit::Sliced.
std::span<const std::string_view> namesOf(Fit) {
  // Static, so that the returned span still points to something after the call.
  static constexpr std::string_view names[]{"plain", "sliced"};
  return names;
}

struct Box : Component {
  Vec2 size{100, 100};
  Color color;
  std::unique_ptr<Component> copy() const override { return std::make_unique<Box>(*this); }
  static inline const ComponentKind kind =
      ComponentKind::of<Box>("box", nullptr, {property("size", &Box::size), property("color", &Box::color)});
};
// Names Box's kind as its base, so "size" and "color" are found through the base although this
// kind doesn't list them. "text" goes through a setter, the others straight to members.
struct Text : Box {
  std::string text;
  Fit fit = Fit::Plain;
  Link<Box> frame;
  void setText(const std::string& value) { text = value; }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Text>(*this); }
  static inline const ComponentKind kind = ComponentKind::of<Text>(
      "text", &Box::kind,
      {property("text", &Text::setText), property("fit", &Text::fit), property("frame", &Text::frame)});
};

struct Layouts : testing::Test {
  // The reader looks layers up through World::get, so a World lives as long as the fixture.
  World world;
  std::map<std::string, std::string> files;
  std::vector<std::string> problems;
  Kinds kinds{&Box::kind, &Text::kind};

  Layouts() {
    Log::setSink([this](Log::Level, std::string_view line) { problems.emplace_back(line); });
  }
  // The sink holds a pointer to this fixture and must be gone before the members are.
  ~Layouts() { Log::setSink({}); }

  std::unique_ptr<SceneObject> read(const std::string& path) {
    // A new reader for each call sees the map as it is now, with nothing remembered from before.
    // The tree that it returns has to outlive it.
    LayoutReader reader(
        [this](const std::string& file) {
          return files.contains(file) ? std::optional(files[file]) : std::nullopt;
        },
        kinds);
    return reader.read(path);
  }
};

TEST_F(Layouts, ElementsWithNamesAreObjectsAndOthersAreComponents) {
  // The first box has no name and lands on "win" itself. The names with a trailing space or
  // brackets must come through unchanged, and the single scale counts for both axes.
  files["ui/win.xml"] = R"x(<layout>
    <box size="300 200"/>
    <text name="Label " at="0 120 5" scale="2" turn="90" active="false" layer="front"
          text=" １行目&#10;{0} " fit="sliced" color="#ff000080" frame="..">
      <box size="7" enabled="false"/>
      <object name="a (1)"/>
    </text>
  </layout>)x";
  auto win = read("ui/win");
  ASSERT_TRUE(win);
  // Shows too that "{0}" is left alone without a complaint.
  EXPECT_THAT(problems, ElementsAre());
  EXPECT_EQ(win->name(), "win");
  EXPECT_EQ(win->get<Box>()->size, (Vec2{300, 200}));

  auto label = win->find("Label ");
  auto text = label->get<Text>();
  ASSERT_TRUE(text);
  EXPECT_EQ(label->position(), (Vec3{0, 120, 5}));
  EXPECT_EQ(label->scale(), (Vec2{2, 2}));
  EXPECT_EQ(label->turn(), 90);
  EXPECT_FALSE(label->isActive());
  EXPECT_EQ(text->text, " １行目\n{0} ");
  EXPECT_EQ(text->fit, Fit::Sliced);
  // The last two hex digits are the alpha: 80 is 128.
  EXPECT_EQ(text->color, Color::bytes(255, 0, 0, 128));
  // The ".." leads from the label to the object above it, which has the first box.
  EXPECT_EQ(text->frame.from(*text), win->get<Box>());
  // The text and the unnamed box; "a (1)" is an object below and doesn't count.
  ASSERT_EQ(label->components().size(), 2u);
  EXPECT_FALSE(label->components()[1]->isEnabled());
  EXPECT_EQ(label->find("a (1)")->layer(), world.layer("front"));  // as the one above it

  // A copy is linked within itself.
  auto copy = win->clone();
  EXPECT_EQ(copy->name(), "win(Clone)");
  auto copied = copy->find("Label ")->get<Text>();
  EXPECT_EQ(copied->frame.from(*copied), copy->get<Box>());
}

TEST_F(Layouts, RepeatedThingsAreWrittenOnce) {
  // The look gets its colour from a constant, so this covers filling inside a look as well.
  files["looks.xml"] = R"x(<looks gold="#ffcc00"><look name="title" color="{gold}" size="50 8"/></looks>)x";
  files["parts/button.xml"] = R"x(<layout text="OK" width="200">
    <box size="{width} 60"/>
    <text name="label" text="{text}" look="title" size="{width} 9"/>
  </layout>)x";
  // The range goes from one digit to two, so the padded row names and the plain button names
  // differ for 9 and not for 10.
  files["ui/rows.xml"] = R"x(<layout>
    <box name="row_{nn}" repeat="9-10" at="5 100" step="0 -40">
      <use layout="parts/button" name="btn_{n}" text="{n}番" at="3 4"/>
    </box>
    <use layout="parts/button" width="90"/>
    <change path="row_10/btn_10/label" text="last" scale="3"><object name="mark"/></change>
  </layout>)x";
  auto rows = read("ui/rows");
  ASSERT_TRUE(rows);
  EXPECT_THAT(problems, ElementsAre());
  EXPECT_EQ(rows->find("row_09")->position(), (Vec3{5, 100}));
  // One step below the first row: 100 - 40 = 60.
  EXPECT_EQ(rows->find("row_10")->position(), (Vec3{5, 60}));
  auto button = rows->find("row_09/btn_9");
  // "at" isn't a value of the button layout, so it goes to the object and counts from the row.
  EXPECT_EQ(button->position(), (Vec3{3, 4}));
  EXPECT_EQ(button->get<Box>()->size, (Vec2{200, 60}));
  auto label = button->find("label")->get<Text>();
  EXPECT_EQ(label->text, "9番");
  EXPECT_EQ(label->size, (Vec2{200, 9}));  // its own, over the look's
  EXPECT_EQ(label->color, Color::bytes(255, 204, 0));
  // The "use" without a name puts its box on the outermost object, with the width it was given and
  // the layout's own height.
  EXPECT_EQ(rows->get<Box>()->size, (Vec2{90, 60}));
  EXPECT_EQ(rows->find("label")->get<Text>()->text, "OK");
  // The change stands after the rows and reaches one label; the one in row_09 keeps its "9番".
  EXPECT_EQ(rows->find("row_10/btn_10/label")->get<Text>()->text, "last");
  EXPECT_EQ(rows->find("row_10/btn_10/label")->scale(), (Vec2{3, 3}));
  EXPECT_TRUE(rows->find("row_10/btn_10/label/mark"));
}

TEST_F(Layouts, DepthCountsFromTheWidgetAround) {
  kinds.add(&Panel::kind);
  kinds.add(&Sprite::kind);
  files["win.xml"] = R"x(<layout>
    <sprite name="a" depth="5">
      <object name="b"><sprite name="c"/><sprite name="d" depth="-2"/></object>
      <panel name="p" depth="9"><sprite name="e" depth="1"/></panel>
    </sprite>
    <change path="a/b/c" depth="3"/>
  </layout>)x";
  auto win = read("win");
  std::vector<int> depths;
  for (auto& sprite : win->getAllInChildren<Sprite>()) depths.push_back(sprite->depth());
  // In tree order: a is 5; c starts at 5 and is changed to 5 + 3 = 8; d is 5 - 2 = 3; e is 1, as
  // the panel cuts it off from the depths outside.
  EXPECT_THAT(depths, ElementsAre(5, 8, 3, 1));
  EXPECT_THAT(problems, ElementsAre());
}

TEST_F(Layouts, EveryMistakeIsOneLineAndTheRestStands) {
  // Reading it from bad.xml is fine the first time; its own "use" then closes the circle, so the
  // problem is logged for circle.xml.
  files["circle.xml"] = R"x(<layout><use layout="circle"/></layout>)x";
  files["bad.xml"] = R"x(<layout>
    <text name="a" text="{who}" colour="#ffffff"/>
    <slider name="b" at="1 2"><box name="inner" size="wide"/></slider>
    <box><box name="lost"/></box>
    <use layout="nowhere"/>
    <change path="c"/>
    <text name="d" look="none" fit="tiled" repeat="x"/>
    words
    <use layout="circle"/>
  </layout>)x";
  auto layout = read("bad");
  ASSERT_TRUE(layout);
  // The problems come in the order of the elements. The one with the bad repeat gives a single
  // line, since its look and fit are never read.
  EXPECT_THAT(problems, ElementsAre("bad.xml:2: there is no value \"who\"",     //
                                    "bad.xml:2: <text> has no colour",          //
                                    "bad.xml:3: there is no element <slider>",  //
                                    "bad.xml:3: \"wide\" is no value for size of <box>",
                                    "bad.xml:4: <box> needs a name to be an object of its own",
                                    "bad.xml:5: there is no layout \"nowhere\"",
                                    "bad.xml:6: there is no object \"c\" to change",
                                    "bad.xml:7: repeat is written as \"5\" or \"1-5\", step as \"0 -40\"",
                                    "bad.xml:8: text stands outside of an attribute",
                                    "circle.xml:1: \"circle\" would hold itself"));
  // The unknown slider still leaves an object at its place, with its content.
  EXPECT_EQ(layout->find("b")->position(), (Vec3{1, 2}));
  EXPECT_TRUE(layout->find("b/inner")->get<Box>());

  problems.clear();
  files["broken.xml"] = "<layout>\n  <box>\n</layout>";
  EXPECT_FALSE(read("broken"));
  // Just the beginning is compared, because the rest is pugixml's wording. The unclosed box shows
  // up at the closing tag on the third line.
  EXPECT_THAT(problems, ElementsAre(testing::StartsWith("broken.xml:3: ")));
  EXPECT_FALSE(read("absent"));
}

}  // namespace
