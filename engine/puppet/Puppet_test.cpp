/*
 * Tests the puppet with a small doll that is built in memory, encoded, and read back through
 * puppetTemplate. The fixture steps time by hand with pass, gathers the names of reported keys in
 * heard, and reads drawn pixels as hex colours with seen. From these the tests check poses, keys,
 * handlers and looks, then that moving puppets allocate nothing and that damaged files do no harm.
 * The allocation hooks need a build with a sanitizer runtime.
 */
#include "engine/puppet/Puppet.h"

#include <sanitizer/allocator_interface.h>

#include <random>

#include "engine/base/Log.h"
#include "engine/base/Token.h"
#include "engine/data/Json.h"
#include "engine/ui/Stage_test.h"

namespace {

using namespace puppet;

// Squares of 10 x 10 in a row, each a cell that lies with its top left corner at a point of the drawing.
Image sheetOf(const std::vector<std::tuple<std::string, Color, Vec2>>& squares) {
  Image image{10 * static_cast<int>(squares.size()), 10};
  for (int i = 0; i < image.width * image.height; ++i) {
    // The column picks the square: with two of them the image is 20 wide, and pixel 35 lies in
    // column 15, so in square 1.
    const Color color = std::get<Color>(squares[i % image.width / 10]);
    image.pixels.insert(image.pixels.end(), {byteOf(color.r), byteOf(color.g), byteOf(color.b), 255});
  }
  std::vector<Cell> cells;
  for (const auto& [name, color, at] : squares)
    cells.push_back({name, 10 * static_cast<int>(cells.size()), 0, 10, 10, at.x, at.y});
  image.notes = toJson(cells);
  return image;
}

// A red body stands on the origin, and to its right a green arm, from 10 to 20.
Bytes dollFile() {
  // With the origin at 100 100 the body's cell at 95 90 covers -5 to 5 across and 0 to 10 up in
  // the puppet's space. The arm's joint is at 0 5, so 15 5 is the middle of the arm.
  Rig rig{.originX = 100, .originY = 100, .cells = {"body", "arm", "arm-open"}, .cellMaps = {"", "arms"}};
  rig.parts = {{"body", -1, 100, 100},
               {.name = "arm", .parent = 0, .x = 100, .y = 95, .depth = 1, .slot = 1, .cell = 1}};
  rig.clips = {
      {"swing",
       11,
       {{1, Channel::Turn, 0, {{0, 0}, {10, -90}}}, {0, Channel::X, 0, {{0, 0}, {10, -20, Ease::Linear}}}}},
      {"open", 10, {{1, Channel::Cell, 0, {{0, 1, Ease::Cut}, {5, 2, Ease::Cut}}}}},
      {"talk", 10, {}, {{0, "a"}, {3, "b"}, {3, "c"}, {6, "d"}, {9, "e"}}, {{"from", 3}, {"to", 6}}}};
  return Model::encode(rig, {sheetOf({{"body", red, {95, 90}}}).encode(),
                             sheetOf({{"arm", green, {110, 90}}, {"arm-open", blue, {110, 90}}}).encode()});
}

struct Puppets : TestStage {
  std::shared_ptr<const SceneObject> doll = puppetTemplate(dollFile(), "doll");
  Ref<Puppet> one = Puppet::of(doll->clone());
  std::string heard;

  Puppets() {
    one->onKey.subscribe(one, [this](const KeyData& key) { heard += key.part; });
  }
  void pass(float frames) { one->advance(frames / framesPerSecond); }
  std::string seen(float x, float y) {
    draw();
    return at(x, y);
  }
};

}  // namespace

TEST_F(Puppets, ChildrenFollowTheirParentAndTwinsAreMirrored) {
  EXPECT_EQ(seen(0, 5) + seen(15, 5), "ff000000ff00");
  ASSERT_TRUE(one->play("swing"));
  pass(20);
  EXPECT_FALSE(one->playing());
  EXPECT_EQ(one->frame(), 10);
  // The body has gone 20 to the left and taken the arm's joint along to -20 5. The arm's middle,
  // 15 beside the joint before, is now 15 above it, at -20 20.
  EXPECT_EQ(seen(-20, 5) + seen(-20, 20) + seen(15, 5), "ff000000ff00000000");

  // The twin mirrors only the sideways part, so the same points are looked for at 20 instead of
  // -20.
  ASSERT_TRUE(one->still("swing_re", 10));
  EXPECT_EQ(seen(20, 5) + seen(20, 20) + seen(-20, 5), "ff000000ff00000000");
  EXPECT_FALSE(one->play("dance"));
  EXPECT_FALSE(one->play(""));
  EXPECT_EQ(seen(20, 5), "ff0000");
}

TEST_F(Puppets, EveryKeyThatIsPassedIsReportedOnceAndInOrder) {
  // A start applies to the first round alone, hence "bcde" and then "abcde". The last case plays 3
  // to 6, which leaves out the keys at 0 and 9 in both rounds.
  const struct {
    Puppet::Play how;
    const char* heard;
  } cases[] = {{{}, "abcde"},
               {{.count = 3}, "abcdeabcdeabcde"},
               {{.count = 2, .start = 3}, "bcdeabcde"},
               {{.start = 4, .rate = 1.2f}, "de"},
               {{.start = 99}, "e"},
               {{.count = 2, .rate = 7, .from = "from", .to = "to"}, "bcdbcd"}};
  for (const auto& [how, expected] : cases)
    for (const float step : {0.1f, 0.5f, 1.f, 3.f, 10.f, 500.f}) {
      heard.clear();
      one->play("talk", how);
      // Even the smallest step passes 40 frames in 400 turns, enough for the longest case of 30.
      for (int i = 0; i < 400; ++i) pass(step);
      EXPECT_EQ(heard, expected) << "in steps of " << step;
      EXPECT_FALSE(one->playing());
    }
}

TEST_F(Puppets, AnEndlessClipKeepsItsPaceAndCanBePaused) {
  one->play("talk", {.count = Puppet::endless, .rate = 1.5f});
  for (int i = 0; i < 32; ++i) pass(0.5f);
  // 32 steps of half a frame at rate 1.5 make 24 frames: two rounds of 10 and 4 frames of the
  // third. After the pause 2 more frames count as 3, which reaches 7 and passes "d" at 6.
  EXPECT_EQ(one->frame(), 4);
  EXPECT_EQ(heard, "abcdeabcdeabc");
  one->setPaused(true);
  pass(100);
  EXPECT_TRUE(one->playing());
  one->setPaused(false);
  pass(2);
  EXPECT_EQ(heard, "abcdeabcdeabcd");
}

TEST_F(Puppets, AHandlerMayPauseStartAnotherClipOrDestroyTheObject) {
  std::function<void()> atB;
  one->onKey.subscribe(one, [&](const KeyData& key) {
    if (key.part == "b") atB();
  });
  // Both "b" and "c" are at frame 3, so the pause falls between two keys of one frame, and "c" has
  // to come after it.
  atB = [&] { one->setPaused(true); };
  one->play("talk");
  pass(50);
  EXPECT_EQ(one->frame(), 3);
  one->setPaused(false);
  pass(50);
  EXPECT_EQ(std::exchange(heard, ""), "abcde");

  // What is left of the 50 frames isn't spent on the new clip, so its key at 9 waits for the
  // second pass.
  atB = [&] { one->play("talk", {.start = 9}); };
  one->play("talk");
  pass(50);
  pass(50);
  EXPECT_EQ(std::exchange(heard, ""), "abe");

  atB = [&] { one->object()->parent()->destroyAtOnce(); };
  one->play("talk", {.count = Puppet::endless});
  pass(50);
  EXPECT_EQ(heard, "ab");
}

TEST_F(Puppets, WhatWasChangedOfItsLooksOutlastsPlayAndStaysItsOwn) {
  // This arm is of another size and lacks the open hand.
  one->setTexture(1, Texture::from(sheetOf({{"hat", red, {}}, {"arm", {1, 1, 0, 1}, {120, 90}}})));
  one->still("open", 9);
  // Frame 9 asks for "arm-open", which this sheet lacks, so its "arm" is drawn, from 20 to 30
  // across.
  EXPECT_EQ(seen(15, 5) + seen(25, 5), "000000ffff00");
  one->setTexture(1, white);
  EXPECT_EQ(seen(15, 5), "ffffff");
  one->setTexture(1, nullptr);
  EXPECT_EQ(seen(15, 5), "000000");

  one = Puppet::of(doll->clone());
  one->still("open", 4);
  EXPECT_EQ(seen(15, 5), "00ff00");
  EXPECT_FALSE(one->setCell("arm", one->cellMap("legs"), "arm-open"));
  EXPECT_TRUE(one->setCell("arm", one->cellMap("arms"), "arm-open"));
  one->play("open");
  // At frame 0 the clip itself asks for the closed arm, so blue shows that the chosen cell wins.
  EXPECT_EQ(seen(15, 5), "0000ff");
  one->setHidden("body", true);
  one->play("open");
  EXPECT_EQ(seen(15, 5), "000000");
}

TEST_F(Puppets, AnAddedColourLightsItsPartsAndNothingElse) {
  const auto over = box(blue, {}, {-30, 0});
  over->setDepth(1);
  one->setAddedColor({0.2f, 0.4f, 1, 1});
  // The added 0.2 0.4 1 is 33 66 ff in hex, so red becomes ff66ff and green 33ffff. The gap at 7 5
  // and the box stay as they are.
  EXPECT_EQ(seen(0, 5) + seen(15, 5) + seen(7, 5) + seen(-30, 0), "ff66ff33ffff0000000000ff");
  one->releaseAddedColor();
  EXPECT_EQ(seen(0, 5), "ff0000");
}

TEST_F(Puppets, AFrameWithTenThatMoveAllocatesNothing) {
  std::vector<Ref<Puppet>> ten;
  for (int i = 0; i < 10; ++i) {
    ten.push_back(Puppet::of(doll->clone()));
    ten[i]->play(i % 6, {.count = Puppet::endless, .start = i});
    ten[i]->onKey.subscribe(ten[i], [](const KeyData&) {});
    if (i % 2) ten[i]->setAddedColor({});
  }
  const auto frame = [&] {
    for (const auto& each : ten) each->advance(1.f / 60);
    canvas.begin({0, 0, 0, 1});
    painter.draw();
    canvas.end();
  };
  // One frame goes uncounted, so that buffers can grow to their lasting size.
  frame();
  // The hook is a plain function without captures and therefore needs a static counter; being per
  // thread, it leaves out what other threads allocate.
  static thread_local int allocations;
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  allocations = 0;
  for (int i = 0; i < 60; ++i) frame();
  EXPECT_EQ(std::exchange(allocations, 0), 0);
  EXPECT_EQ(canvas.quadsDrawn(), 32);
  draw();
  EXPECT_GT(allocations, 0) << "the count is blind";
}

TEST_F(Puppets, AGarbledFileIsRefusedOrPlaysWithoutHarm) {
  const std::string sound(textOf(dollFile()));
  const char* const numbers[] = {"-1",    "0",          "2",           "7",    "200",
                                 "99999", "2147483647", "-2147483648", "1e38", "-0.5"};
  // The fixed seed damages the file in the same way on each run.
  std::mt19937 chance(11);
  Log::setSink([](Log::Level, std::string_view) {});
  const Token loud([] { Log::setSink({}); });
  int played = 0;
  for (int round = 0; round < 1500; ++round) {
    std::string file = sound;
    const std::size_t at = chance() % file.size(), digit = file.find_first_of("0123456789", at);
    // One round in eight cuts the file short, one changes a byte, and the others put an extreme
    // number in place of a digit, which mostly leaves the JSON readable and tests the checks
    // behind it.
    if (round % 8 == 0)
      file.resize(at);
    else if (round % 8 == 1 || digit == file.npos)
      file[at] = static_cast<char>(chance());
    else
      file.replace(digit, 1, numbers[chance() % std::size(numbers)]);
    auto model = Model::decode(bytesOf(file));
    if (!model) continue;
    ++played;
    one->setModel(std::make_shared<Model>(std::move(*model)));
    for (int clip = 0; one->play(clip, {.count = clip % 2, .from = "from", .to = "to"}); ++clip) {
      pass(7);
      canvas.begin({});
      painter.draw();
    }
  }
  // The bounds make sure that both outcomes, refused and played, are well represented among the
  // 1500.
  EXPECT_GT(played, 200);
  EXPECT_LT(played, 1300);
}
