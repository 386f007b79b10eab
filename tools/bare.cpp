// The least that a program with the game's window costs: opens it, loads the game's fonts and shows as many
// empty frames as it is told. docs/benchmarks.md compares the game's start with it.
#include <SDL.h>

#include "engine/base/Clock.h"
#include "engine/content/Resources.h"
#include "engine/draw/Canvas.h"
#include "engine/run/Window.h"

int main(int, char** argv) {
  Window window("Bare", 960, 720);
  Canvas canvas(window.native());
  SystemTime time;
  Clock clock(time);
  Resources resources({CONTENT_FOLDER});
  const FontPtr fonts[] = {resources.font("UI/Font/FOT-Bullheaded"),
                           resources.font("UI/Font/FOT-KafuTechnoStd-E_0")};
  for (int frame = std::atoi(argv[1]); frame > 0; --frame) {
    canvas.begin({0, 0, 0, 1});
    canvas.end();
  }
  return fonts[0] && fonts[1] ? 0 : 1;
}
