/*
 * Runs Resources on files written into a test folder and compares what comes back, and the log
 * lines, with what is expected. It covers sharing and release, missing and broken files, loading
 * spread over frames, and scenes as against templates. The fixtures supply the folder, the
 * resources and the collected lines, and several tests steer the clock or the world by hand, so
 * their order of steps matters.
 */
#include "engine/content/Content_test.h"
#include "engine/puppet/Puppet.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Widget.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

Image plain(int width, int height) {
  return {width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height) * 4, 200)};
}

struct FilesOfContent : TestContent {
  FilesOfContent() {
    write("a/picture.png", [] {
      const Bytes png = plain(3, 2).encode();
      return std::string(png.begin(), png.end());
    }());
    // An extension that no loader asks for, since text() and bytes() take whatever follows the
    // dot.
    write("a/script.bbq", "run");
  }
};

TEST_F(FilesOfContent, AreSharedUntilNobodyUsesThem) {
  TexturePtr first = resources.texture("a/picture");
  ASSERT_TRUE(first);
  EXPECT_EQ(first->width(), 3);
  // `first` still holds the texture, so it has to survive this.
  resources.releaseUnused();
  EXPECT_EQ(resources.texture("a/picture"), first);
  EXPECT_EQ(*resources.text("a/script"), "run");
  EXPECT_EQ(resources.bytes("a/script")->size(), 3u);

  const std::weak_ptr<Texture> watched = first;
  // Now the cache alone holds it: alive until the next release, gone after.
  first.reset();
  EXPECT_FALSE(watched.expired());
  resources.releaseUnused();
  EXPECT_TRUE(watched.expired());
  EXPECT_THAT(lines, IsEmpty());
}

struct PuppetsOfContent : TestContent {
  Painter painter;
};

TEST_F(PuppetsOfContent, PlayTheClipThatTheirLayoutNamesOnceTheyAreShown) {
  write("flag.puppet", textOf(puppet::Model::encode({.clips = {{"hang", 5}, {"wave", 10}}}, {})));
  write("pole.xml", R"(<layout><puppet name="root" model="flag" clip="wave" count="0"/></layout>)");
  const auto pole = resources.layout("pole")->clone({}, false);
  const auto flag = Puppet::of(pole);
  EXPECT_FALSE(flag->playing());
  pole->setActive(true);
  // "wave" has 10 frames and repeats with a count of 0, so 27 frames on it stands at 27 - 20 = 7.
  flag->advance(27.f / puppet::framesPerSecond);
  EXPECT_TRUE(flag->playing());
  EXPECT_EQ(flag->frame(), 7);
  EXPECT_THAT(lines, IsEmpty());
}

TEST_F(FilesOfContent, MissingOnesAreNothingAndOneLine) {
  // The file does exist, so what makes the request below fail is that it lies outside the folder.
  write("../outside.txt", "secret");
  // The second round finds the four failures kept and adds no lines: 4, not 8.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(resources.texture("a/none"));
    EXPECT_FALSE(resources.text("../outside"));
    EXPECT_FALSE(resources.text((folder / "a/script").string()));
    EXPECT_FALSE(resources.layout("a/script"));
  }
  EXPECT_EQ(lines.size(), 4u);
  std::filesystem::remove(folder / "../outside.txt");

  lines.clear();
  write("a/broken.png", "no picture");
  EXPECT_FALSE(resources.texture("a/broken"));
  write("scenes/broken.xml", "<layout>");
  EXPECT_FALSE(resources.layout("scenes/broken"));
  // Scenes aren't kept, so the same file is read again and its mistake logged a second time.
  resources.makeScene("broken");
  EXPECT_THAT(lines, ElementsAre(testing::HasSubstr("broken.png: "), testing::HasSubstr("broken.xml:1: "),
                                 testing::HasSubstr("broken.xml:1: ")));
}

TEST_F(TestContent, AbsurdNumbersAreRefusedWithTheirLine) {
  write("absurd.xml", R"(<layout>
    <effect name="a" burst="2000000000"/>
    <effect name="b" rate="1e30"/>
    <label name="c" font-size="100000"/>
    <panel name="d" depth="2147483647"/>
    <sprite name="e" depth="-2147483648"/>
  </layout>)");
  resources.layout("absurd");
  ASSERT_THAT(lines, testing::SizeIs(5));
  // The elements begin on the second line of the file, hence i + 2.
  for (int i = 0; i < 5; ++i)
    EXPECT_THAT(lines[i], testing::HasSubstr("absurd.xml:" + std::to_string(i + 2)));
}

TEST_F(FilesOfContent, LaterIsInALaterFrameAndNotAllAtOnce) {
  std::vector<Loading<TexturePtr>> all;
  for (int i = 0; i < 5; ++i)
    all.push_back(resources.later([this] {
      // Each load pretends to take 5 ms of the 8 that a frame allows, so two start per frame. The
      // frame of the request itself gives 0, then come 2, 4 and all 5.
      time.now += 0.005;
      return resources.texture("a/picture");
    }));
  std::vector<int> finished;
  for (int frame = 0; frame < 5; ++frame) {
    finished.push_back(
        static_cast<int>(std::ranges::count_if(all, [](auto& one) { return one.finished(); })));
    clock.beginFrame();
  }
  EXPECT_THAT(finished, ElementsAre(0, 2, 4, 5, 5));
  EXPECT_TRUE(all[4].asset());
}

struct Witness : Component {
  static inline std::vector<std::string> seen;
  // "inner" comes after "early" in the file, so "all" shows that nothing wakes before the whole
  // scene stands.
  void wake() override { seen.push_back(World::get().find("late/inner") ? "all" : "part"); }
};

TEST_F(TestContent, ScenesHoldTheGamesPartsAndTemplatesDoNot) {
  parts.add<Witness>("witness");
  write("scenes/frame.xml", R"(<layout><object name="_exe" active="false"/></layout>)");
  write("scenes/first one.xml", R"(<layout>
    <use layout="scenes/frame"/>
    <object name="early"><witness/></object>
    <object name="late"><object name="inner"/></object>
    <change path="_exe"><witness/></change>
  </layout>)");
  world.setSceneMaker([this](const std::string& name) { resources.makeScene(name); });
  world.loadScene("first one");
  // The list is static and outlives a test, so it is emptied before the scene is built.
  Witness::seen.clear();
  world.changeScene();
  EXPECT_THAT(lines, IsEmpty());
  EXPECT_THAT(Witness::seen, ElementsAre("all"));  // the other one is asleep
  // _exe, early and late: <use> puts in the content of the other layout without an object around
  // it.
  EXPECT_EQ(world.roots().size(), 3u);
  EXPECT_TRUE(world.find("_exe")->get<Witness>());

  EXPECT_TRUE(resources.layout("scenes/first one"));
  EXPECT_THAT(lines, testing::Each(testing::HasSubstr("there is no element <witness>")));
  // One line for each <witness>; the template is still made, without them.
  EXPECT_EQ(lines.size(), 2u);
}

}  // namespace
