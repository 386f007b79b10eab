// Lets the random player loose for longer than a test does; tools/random-player builds and starts it.
#include <iostream>

#include "engine/base/Format.h"
#include "tests/tools/RandomPlayer.h"

namespace {

void tell(const RandomPlayer::Tally& tally) {
  // Thirty frames to the second, and the division rounds down: 5399 frames print as 2 min.
  constexpr int framesAMinute = 30 * 60;
  std::cout << tally.frames << " frames (" << tally.frames / framesAMinute << " min), " << tally.battles
            << " battles, " << tally.stories << " stories, " << tally.requests << " requests, "
            << tally.faults << " faults, " << tally.views.size() << " views:";
  for (const int view : tally.views) std::cout << ' ' << view;
  std::cout << '\n';
}

}  // namespace

int main(int argc, char** argv) try {
  const auto number = [&](int index, int usual) {
    return index < argc ? parseNumber<int>(argv[index]) : usual;
  };
  const auto first = number(1, 1), games = number(2, 10), steps = number(3, 2000);
  // These catch text that is not a number, not zero: with 0 games the loop is skipped and an empty
  // total is printed.
  if (argc > 4 || !first || !games || !steps) {
    std::cerr << "tools/random-player [FIRST_SEED [GAMES [STEPS]]]\n";
    return 2;
  }
  RandomPlayer::Tally all;
  // Each seed gets a fresh game and player, so arguments 7 1 play the seventh seed alone. By
  // default seeds 1 to 10 run.
  for (int seed = *first; seed < *first + *games; ++seed) {
    // Said first: a report of the sanitizers ends the process.
    std::cout << "seed " << seed << ": " << std::flush;
    Playing game = RandomPlayer::gameOf(seed);
    RandomPlayer player(game, seed);
    player.play(*steps);
    tell(player.tally());
    all += player.tally();
  }
  // The total would only repeat the single line above.
  if (*games == 1) return 0;
  std::cout << "in all: ";
  tell(all);
} catch (const std::exception& error) {
  // Exceptions end the run with 1, wrong arguments with 2.
  std::cerr << error.what() << '\n';
  return 1;
}
