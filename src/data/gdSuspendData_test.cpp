/*
 * Tests the suspend files in a device folder, first through a scripted battle, then with processes
 * that are killed while they save. found() makes a new gdSuspendData each time, so it reads the
 * files and not what the tested object remembers. In the second test the child notes in shared
 * memory what should be found before and after each save, and the parent compares the files with
 * both.
 */
#include "data/gdSuspendData.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <random>

#include "app/Device_test.h"
#include "app/save/SaveQueue.h"
#include "app/save/bsSaveLoad.h"
#include "data/gdSuspendPreStaticData.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace {

Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }

gdSuspendPreStaticData start(std::uint16_t mission_id) {
  gdSuspendPreStaticData data;
  data.ExitBattleNextViewId = 3;
  data.request.mission_id = mission_id;
  data.response.body.wave_list = {{21}, {22}};
  return data;
}

// What a start of the game would find.
std::string found() {
  gdSuspendData data;
  if (data.HasInvalidData()) return "invalid";
  if (!data.HasData()) return "nothing";
  if (const auto* pre = data.GetPreStaticData()) return "mission " + std::to_string(pre->request.mission_id);
  return std::string(textOf(data.GetStaticData())) + ", " + std::string(textOf(data.GetDynamicData()));
}

struct SuspendData : testing::Test {
  SuspendData() {
    Log::setSink([](auto, auto) {});
  }
  // Runs before the members are destroyed, so the queue is gone before `device` is.
  ~SuspendData() {
    SaveQueue::DestroyInstance();
    Log::setSink(nullptr);
  }
  std::string file(const std::string& name) { return device.path("Save/" + name); }
  std::string content(const std::string& name) {
    Bytes part;
    return bsSaveLoad::LoadBytes(part, file(name)) ? std::string(textOf(part)) : "none";
  }
  TestDevice device;
  gdSuspendData data;
};

}  // namespace

TEST_F(SuspendData, IsTheLastStateOfTheBattleOrHowItWasStarted) {
  EXPECT_EQ(found(), "nothing");
  // No static part was saved, so this state is dropped.
  data.SaveDynamicData(bytes("stray"));
  EXPECT_EQ(found(), "nothing");

  data.SavePreStaticData(start(7));
  EXPECT_EQ(found(), "mission 7");
  EXPECT_EQ(content("btl_static.dat").substr(0, 9), std::string("ZPW7\0\1\0\0{", 9));
  EXPECT_EQ(gdSuspendData().GetPreStaticData()->response.body.wave_list->at(1).mission_wave_id, 22u);

  // Without a state the new part only waits in its own file, so the mission start still counts.
  data.SaveStaticData(bytes("wave 1"));
  EXPECT_EQ(found(), "mission 7");
  data.SaveDynamicData(bytes("turn 1"));
  EXPECT_EQ(found(), "wave 1, turn 1");
  data.SaveDynamicData(bytes("turn 2"));
  EXPECT_EQ(found(), "wave 1, turn 2");
  // Turn 2 went to file 1. With that spoiled, turn 1 in file 0 is the newest state that fits the
  // pair.
  writeFile(file("btl_dynamic_1.dat"), "damaged");
  EXPECT_EQ(found(), "wave 1, turn 1");

  // Turn 1 moves from file 0 to file 1, over the damaged state, which leaves file 0 for turn 3.
  data.SaveStaticData(bytes("wave 2"));
  EXPECT_EQ(found(), "wave 1, turn 1");
  data.SaveDynamicData(bytes("turn 3"));
  EXPECT_EQ(found(), "wave 2, turn 3");
  EXPECT_EQ(content("btl_static.dat"), "wave 2");
  EXPECT_EQ(content("btl_dynamic_0.dat"), "turn 3");

  // This object has recorded nothing itself and must learn from the files which state to keep.
  gdSuspendData next;  // goes on after a restart
  next.SaveStaticData(bytes("wave 3"));
  EXPECT_EQ(found(), "wave 2, turn 3");

  // Large, so that its write may still be under way when Clear() is called, which has to wait for
  // it.
  data.SaveDynamicData(Bytes(1'000'000, 5));
  data.Clear();
  EXPECT_FALSE(data.HasData());
  EXPECT_THAT(listFolder(device.path("Save")), testing::IsEmpty());
  data.SaveDynamicData(bytes("late"));
  EXPECT_EQ(found(), "nothing");

  // With neither a header nor a pair, this file gives no battle.
  writeFile(file("btl_static.dat"), "damaged");
  EXPECT_EQ(found(), "invalid");
}

// A process that does nothing but play battles, killed at 30 moments: the next start finds what was there
// before the save under way, or what it was about to leave.
TEST_F(SuspendData, KillsLoseAndMixNothing) {
  struct Shared {
    char before[64], after[64];
    std::atomic<unsigned> saves;
  };
  // The mapping stays common to both processes after fork(), while ordinary variables would be
  // separate copies.
  auto& shared = *static_cast<Shared*>(
      ::mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  auto play = [&] {
    // `after` is set ahead of the operation and `before` once it has ended, so whenever the kill
    // comes, one of them should fit.
    auto save = [&](const std::string& result, auto operation) {
      ::strcpy(shared.after, result.c_str());
      operation();
      // The worker must be done as well, or `before` would promise a state that is not on the disk
      // yet.
      SaveQueue::finish();
      ::strcpy(shared.before, result.c_str());
      ++shared.saves;
    };
    for (std::uint16_t mission = 1;; ++mission) {
      const std::string number = std::to_string(mission);
      save("mission " + number, [&] { data.SavePreStaticData(start(mission)); });
      for (const char* wave : {"a", "b"}) {
        // A static part alone must not change what is found, so the expected result stays the
        // same.
        save(shared.before, [&] { data.SaveStaticData(bytes(number + wave)); });
        for (const char* turn : {"1", "2", "3"})
          save(number + wave + ", " + number + wave + turn,
               [&] { data.SaveDynamicData(bytes(number + wave + turn)); });
      }
      // Odd missions are cleared, even ones are replaced directly by the next, so both ways of
      // ending are tried.
      if (mission % 2) save("nothing", [&] { data.Clear(); });
    }
  };

  // The fixed seed repeats the waiting times, but the exact moment of a kill still varies.
  std::mt19937 random(1);
  std::set<std::string> results;
  for (int kill = 0; kill < 30; ++kill) {
    data.Clear();
    ::strcpy(shared.before, "nothing");
    ::strcpy(shared.after, "nothing");
    shared.saves = 0;
    const pid_t player = ::fork();
    // play() never returns, so the child never reaches the lines below.
    if (player == 0) play();
    // Waits for 0 to 15 finished saves and then for less than 3 ms, so a kill can also fall in the
    // middle of a save.
    for (const unsigned some = random() % 16; shared.saves < some;) ::usleep(100);
    ::usleep(random() % 3'000);
    ::kill(player, SIGKILL);
    ::waitpid(player, nullptr, 0);
    const std::string result = found();
    results.insert(result);
    ASSERT_THAT(result, testing::AnyOf(std::string(shared.before), std::string(shared.after)))
        << "kill " << kill;
  }
  EXPECT_GT(results.size(), 2u) << "the kills came too early to show anything";
  ::munmap(&shared, sizeof(Shared));
}
