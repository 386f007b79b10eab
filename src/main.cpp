/*
 * Turns the command line into settings, plays the game with them and gives the outcome back as the
 * exit status: 0 after a game that started, 1 when it didn't or an exception got through, 2 for
 * options that can't be understood. `main` hands what `read` returns to `play`, which owns the
 * engine for the length of the run.
 */
#include <getopt.h>

#include <cstdlib>

#include "app/Folders.h"
#include "app/device/DesktopNotices.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/run/Engine.h"
#include "game/root/Game.h"

namespace {

struct CommandLine {
  EngineOptions engine;
  GameOptions game;
  std::optional<int> frames;
  std::filesystem::path screenshot;
};

// Nothing when it can't be understood; the reason is on stderr.
std::optional<CommandLine> read(int argc, char** argv) {
  static const option known[] = {
      {"headless", no_argument, nullptr, 'h'},         {"frames", required_argument, nullptr, 'f'},
      {"screenshot", required_argument, nullptr, 's'}, {"data", required_argument, nullptr, 'd'},
      {"server", required_argument, nullptr, 'u'},     {"link", required_argument, nullptr, 'l'},
      {"battle-debug", no_argument, nullptr, 'b'},     {"design-room", no_argument, nullptr, 'r'},
      {"whole-library", no_argument, nullptr, 'w'},    {}};
  CommandLine line;
  // The short options are an empty text, so only long names count; the letters are just what
  // `getopt_long` returns for them.
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    if (found == 'h') line.engine.headless = true;
    if (found == 's') line.screenshot = optarg;
    if (found == 'd') line.engine.data = optarg;
    if (found == 'u') line.game.server = optarg;
    if (found == 'l') line.game.link = optarg;
    if (found == 'b') line.game.battleDebug = true;
    if (found == 'r') line.game.designRoom = true;
    if (found == 'w') line.game.wholeLibrary = true;
    if (found == 'f') line.frames = parseNumber<int>(optarg);
    // A number that couldn't be read counts as 0 here and is turned down like `--frames 0`; '?'
    // stands for an unknown option or a missing argument.
    if (found == '?' || (found == 'f' && line.frames.value_or(0) < 1)) return {};
  }
  // Words that belong to no option are left over from `optind` on.
  if (optind < argc) return {};
  line.engine.title = "ADVENTURE";
  line.engine.content = Folders::content();
  if (line.engine.data.empty()) line.engine.data = dataFolder("adventure");
  return line;
}

int play(CommandLine line) {
  // Nobody watches: as fast as it goes, and the same each time.
  SteppedTime time;
  if (line.engine.headless && line.frames) {
    // The engine gets no more than a pointer, so `time` has to be declared before it to outlive
    // it.
    line.engine.time = &time;
    line.engine.seed = 1;
    line.engine.drawEvery = line.engine.frameRate;
  }

  if (line.engine.headless) Log::warning("the game is silent, since it runs headless");
  Engine engine(line.engine);
  const bool started = Game::start(engine, line.game);
  // With a window the engine runs on even after a failed start, and the status is still 1 in the
  // end.
  if (!started && line.engine.headless) return 1;
  if (started && !line.engine.headless) DesktopNotices::use(Device::get());
  engine.run(line.frames);
  if (!line.screenshot.empty()) writeFile(line.screenshot, engine.picture().encode());
  return started ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) try {
  const auto line = read(argc, argv);
  if (!line) {
    Log::error("these options can't be understood; ./run --help lists them");
    return 2;
  }
  const int status = play(*line);
  // `play` has returned, so the engine is already gone; what is skipped are the destructors of
  // static objects and `atexit` handlers.
  std::_Exit(status);  // the system takes back at once what all libraries would clear away one by one
} catch (const std::exception& error) {
  Log::error(error.what());
  return 1;
}
