#pragma once
#include <deque>
#include <set>

#include "engine/base/Random.h"
#include "tests/Playing.h"
#include "tests/Sight.h"

// Taps, holds, drags and types on whatever can be reached, presses back and pauses. The same seed plays the
// same game:
//
//   Playing game(Veteran, View::UIGiftBoxView);
//   RandomPlayer(game, 7).play(200);
//
// It throws, with the seed and its last steps, on a logged error, a status 400, a screen where nothing leads
// on for a simulated minute, and a store that differs from a fresh load.
class RandomPlayer {
 public:
  RandomPlayer(Playing& game, std::uint64_t seed) : game_(game), seed_(seed), chance_(seed) {}

  // The three prepared players in turn, on a device that has only what everybody has downloaded.
  static Playing gameOf(std::uint64_t seed);
  void play(int steps);  // from the view that is shown, or else from any
  const std::set<int>& viewsSeen() const { return views_; }

 private:
  void step();
  void actAtRandom(const std::vector<sight::Target>& targets);
  bool tryWhatIsLeft(const std::vector<sight::Target>& targets);
  void touch(const sight::Target& target);
  void openAnyView();
  void noteProgress(const std::vector<sight::Target>& targets);
  void checkReplies();
  bool canCheckStore() const;
  void note(const std::string& step);

  Playing& game_;
  const std::uint64_t seed_;
  Random chance_;  // its own: the game's is another
  int steps_ = 0;
  std::deque<std::string> last_;
  std::set<int> views_;
  std::size_t replies_ = 0;  // that have been checked

  std::string place_;                    // scene, view and dialog
  std::set<std::string> known_, tried_;  // targets there
  int still_ = 0;                        // frames since the place changed or showed a new target
  int frame_ = 0;                        // in which that was last looked at
};
