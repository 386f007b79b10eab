#include <getopt.h>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"
#include "engine/ui/Camera.h"

namespace {

struct CommandLine {
  EngineOptions engine;
  std::optional<int> frames;
  std::filesystem::path screenshot;
};

// Nothing when it can't be understood; the reason is on stderr.
std::optional<CommandLine> read(int argc, char** argv) {
  static const option known[] = {{"headless", no_argument, nullptr, 'h'},
                                 {"frames", required_argument, nullptr, 'f'},
                                 {"screenshot", required_argument, nullptr, 's'},
                                 {"data", required_argument, nullptr, 'd'},
                                 {}};
  CommandLine line;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    if (found == 'h') line.engine.headless = true;
    if (found == 's') line.screenshot = optarg;
    if (found == 'd') line.engine.data = optarg;
    if (found == 'f') line.frames = parseNumber<int>(optarg);
    if (found == '?' || (found == 'f' && line.frames.value_or(0) < 1)) return {};
  }
  if (optind < argc) return {};
  return line;
}

// What there is of the game so far: the look of its title.
void startGame() {
  World::get().setSceneMaker([](const std::string&) {
    SceneObject::create("_cam2D")->add<Camera>();
    const Template title = Resources::get().layout("UI/Yul_title");
    if (title) title->clone()->find("attention")->setActive(false);
  });
  World::get().loadScene("title");
}

}  // namespace

int main(int argc, char** argv) try {
  auto line = read(argc, argv);
  if (!line) {
    Log::error("these options can't be understood; ./run --help lists them");
    return 2;
  }
  line->engine.title = "ADVENTURE";
  line->engine.content = CONTENT_FOLDER;
  if (line->engine.data.empty()) line->engine.data = dataFolder("client");
  // Nobody watches: as fast as it goes, and the same each time.
  SteppedTime time;
  if (line->engine.headless && line->frames) line->engine.time = &time, line->engine.seed = 1;

  Engine engine(line->engine);
  startGame();
  engine.run(line->frames);
  if (!line->screenshot.empty()) writeFile(line->screenshot, engine.picture().encode());
  return 0;
} catch (const std::exception& error) {
  Log::error(error.what());
  return 1;
}
