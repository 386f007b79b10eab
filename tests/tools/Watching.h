#pragma once
#include "tests/tools/Fighting.h"

namespace gvg {
struct Master;
}

// A battle whose stage is held against what the engine shows:
//
//   Watching game;
//   game.startRandom(7, EBattleMode::eGuildBattle, BattleData::FAST);
//   game.watchToTheEnd();
//   EXPECT_GT(game.seen().covers, 0);
//
// After every second turn the stage is given time to come to rest, and has to agree with slot 1; the other
// turns follow at once, as on auto. Meanwhile every number has to be the log's, over the right fighter, and
// to wait for its blow, and no lock may hold the replay for 20 seconds.
class Watching : public Fighting {
 public:
  explicit Watching(const Prepare& player = Veteran);

  // One of the simulator's, between the game's own figures. Everybody is on auto, and now and then somebody
  // plays a card or changes rows. Teams that are smaller than `atLeast` are filled up.
  void startRandom(std::uint32_t seed, btl::EBattleMode mode, btl::BattleData::eSpeedMode speed,
                   int atLeast = 1);
  // A mission's battle by rules of the test's own, until its first turn has begun. The first blue one is the
  // player's avatar.
  void startWith(std::shared_ptr<const gvg::Master> master, std::vector<btl::SBattleAvatar> fighters,
                 btl::EBattleMode mode = btl::EBattleMode::eSingleBattle);

  // These fail at the first fault, and say what it is.
  void watch(const std::function<bool()>& until, int limit = longest);
  void watchToTheEnd();  // of the last wave's last turn
  void untilAtRest();

  static bool isStageAtRest();
  static std::vector<std::string> disagreements();  // between the stage and slot 1, now

  struct Seen {
    int comparisons = 0, numbers = 0, marks = 0;
    int skills = 0, cards = 0, covers = 0, doubles = 0, swaps = 0, rowChanges = 0, falls = 0, revivals = 0;
  };
  const Seen& seen() const;

  struct Notes;

 private:
  std::shared_ptr<Notes> notes_;
};
