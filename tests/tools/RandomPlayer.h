#pragma once
#include <deque>
#include <map>
#include <random>
#include <set>

#include "tests/tools/FaultyNetwork.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Sight.h"

// Taps, holds, drags and types on whatever can be reached, presses back and pauses. Unless there are workers,
// the same seed plays the same game:
//
//   Playing game(Veteran, View::UIGiftBoxView);
//   RandomPlayer(game, 7).play(200);
//
// It throws, with the seed and its last steps, on a logged error, a status 400, a screen where nothing leads
// on for a simulated minute, and a store that differs from a fresh load.
class RandomPlayer {
 public:
  // Of every nine seeds the last three play on a FaultyNetwork, so each prepared player does.
  RandomPlayer(Playing& game, std::uint64_t seed);

  // The three prepared players in turn, on a device that has only what everybody has downloaded.
  static Playing gameOf(std::uint64_t seed);
  void play(int steps);  // from the view that is shown; or else from any, with links to others

  struct Tally {
    long frames = 0;  // that have run; pauses move the clock without any
    std::set<int> views;
    int battles = 0, stories = 0, requests = 0, faults = 0;

    void operator+=(const Tally& other);
  };
  Tally tally() const;

 private:
  void step();
  void actAtRandom(const std::vector<sight::Target>& targets);
  const sight::Target& choose(const std::vector<sight::Target>& targets);
  bool tryWhatIsLeft(const std::vector<sight::Target>& targets);
  void touch(const sight::Target& target);
  void restart();
  void followAWhim();
  void openAnyView();
  void open(int view);
  void noteProgress(const std::vector<sight::Target>& targets);
  void checkReplies();
  bool canCheckStore() const;
  void checkStore();
  Token spareNetwork();
  void note(const std::string& step);
  int below(std::ptrdiff_t count) { return static_cast<int>(chance_() % count); }
  int between(int least, int most) { return least + below(most - least + 1); }

  Playing& game_;
  const std::uint64_t seed_;
  std::mt19937_64 chance_;  // a second Random would take the place of the game's
  int steps_ = 0, seeksBattleUntil_ = 0;
  std::deque<std::string> last_;
  std::map<std::string, int> touches_;  // by path
  std::optional<FaultyNetwork> network_;
  Tally tally_;
  bool isInBattle_ = false, isInStory_ = false;
  std::size_t replies_ = 0;      // that have been checked
  std::size_t ownRequests_ = 0;  // of the checks of the store

  std::string place_;                    // scene, view and dialog
  std::set<std::string> known_, tried_;  // targets there
  int still_ = 0;                        // frames since the place changed or showed a new target
  int frame_ = 0;                        // in which that was last looked at
  int waited_ = 0;                       // frames, for the reply that the network withholds
};
