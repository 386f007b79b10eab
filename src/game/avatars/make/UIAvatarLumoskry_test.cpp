/*
 * Runs the divination frame by frame and checks which clip plays, where its repeat begins and when
 * the task ends. Divining starts the task in begin and keeps it in running; touch and await then
 * drive it from clip to clip. The frames are read from the puppet itself, so the tests depend on
 * the lengths and keys of its clips.
 */
#include "game/avatars/make/UIAvatarLumoskry.h"

#include <gmock/gmock.h>

#include "engine/base/Format.h"
#include "engine/sound/Mixer.h"
#include "tests/tools/Playing.h"

using testing::Contains, testing::StartsWith;

namespace {

struct Divining : Playing {
  Divining() : Playing(Newcomer) {
    settles = false;
    lumoskry = SceneObject::create("divining")->add<UIAvatarLumoskry>();
  }
  void begin(int qel_type) { running = lumoskry->run(lumoskry->StartAnim(qel_type)); }
  void touch() { press({20, 700}); }
  Ref<Puppet> root() const { return Puppet::of(find("View/lumoskry")); }
  void await(const std::string& clip, int frame = 0) {
    until([&] { return root()->clip() == root()->clipNumber(clip) && root()->frame() >= frame; });
  }
  // The earliest frame that is shown in so many.
  int earliestIn(int count) {
    int earliest = root()->frame();
    for (; count > 0; --count, frames()) earliest = std::min(earliest, root()->frame());
    return earliest;
  }

  Ref<UIAvatarLumoskry> lumoskry;
  Running running;
};

}  // namespace

TEST(Divination, WaitsForATouchBeforeAndAfterTheReveal) {
  Divining game;
  game.begin(1);
  game.await("lumoskry_start", 100);
  // The count starts at frame 100, past the repeat point, so a lowest frame of 61 shows that the
  // clip went back there and not to 0.
  EXPECT_EQ(game.earliestIn(130), 61);
  game.look("avatars/divination");
  game.touch();
  game.await("lumoskry_fork", 30);
  game.look("avatars/divination_fork");
  game.touch();  // which counts for nothing

  game.await("lumoskry_1", 60);
  EXPECT_THAT(Mixer::get().sounding(), Contains("JG016_QEL_KNOW").Times(1));
  EXPECT_EQ(game.earliestIn(90), 40);
  game.until([&] { return game.root()->frame() == 45; });
  game.touch();
  game.await("lumoskry_1", 75);
  game.until([&] { return game.running.finished(); }, 10);
  EXPECT_FALSE(game.root());
}

TEST(Divination, NamesEachKindOfPower) {
  Divining game;
  // Types from the edges of the groups: (3 + 2) / 3 is 1, (4 + 2) / 3 is 2, and 15 still gives 5.
  const std::pair<int, std::string> kinds[] = {{3, "炎"}, {4, "波"}, {9, "風"}, {10, "土"}, {15, "糸"}};
  for (int reveal = 1; const auto& [qel_type, name] : kinds) {
    game.begin(qel_type);
    game.touch();
    game.await(formatText("lumoskry_{0}", reveal), 50);
    EXPECT_THAT(game.text("View/lumoskry"), StartsWith(name + "のケル"));
    game.look(formatText("avatars/divination_{0}", reveal++));
    game.running.cancel();
  }
}

TEST(Divination, EndsAfterTheForkForARarePower) {
  Divining game;
  // 16 is the first type without a reveal, so one touch is enough to reach the end.
  game.begin(16);
  game.touch();
  game.until([&] { return game.running.finished(); }, 90);
}
