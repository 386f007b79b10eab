// Lets the random player loose for longer than a test does; tools/random-player builds and starts it.
#include <iostream>

#include "engine/base/Format.h"
#include "tests/RandomPlayer.h"

int main(int argc, char** argv) try {
  const auto number = [&](int index, int usual) {
    return index < argc ? parseNumber<int>(argv[index]) : usual;
  };
  const auto first = number(1, 1), games = number(2, 10), steps = number(3, 2000);
  if (argc > 4 || !first || !games || !steps) {
    std::cerr << "tools/random-player [FIRST_SEED [GAMES [STEPS]]]\n";
    return 2;
  }
  for (int seed = *first; seed < *first + *games; ++seed) {
    // Said first: a report of the sanitizers ends the process.
    std::cout << "seed " << seed << ": " << std::flush;
    Playing game = RandomPlayer::gameOf(seed);
    RandomPlayer player(game, seed);
    player.play(*steps);
    std::cout << *steps << " steps in " << player.viewsSeen().size() << " views\n";
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
