#include "engine/run/Engine.h"

#include <SDL.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <chrono>
#include <random>
#include <thread>

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Workers.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/draw/Canvas.h"
#include "engine/layout/Layout.h"
#include "engine/motion/Tweens.h"
#include "engine/run/Window.h"
#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Speaker.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

namespace {

// The pictures of one screen leave their memory to those of the next, whichever thread makes them: to get it
// anew from the system takes longer than to decode them. What has to be got comes in large pages, a tenth of
// the work; for that the heap has to know its place beforehand, which takes no memory yet.
void keepFreedMemory() {
#ifdef __GLIBC__
  constexpr int megabyte = 1 << 20, room = 256 * megabyte, page = 2 * megabyte;
  mallopt(M_ARENA_MAX, 1);
  mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
  mallopt(M_TRIM_THRESHOLD, room);
  mallopt(M_TOP_PAD, room);
  const auto end = [] { return reinterpret_cast<std::uintptr_t>(::sbrk(0)); };
  const std::uintptr_t begin = (end() + page - 1) / page * page;
  void* volatile grown = std::malloc(page);  // else the compiler leaves it out, together with its end
  std::free(grown);
  if (end() > begin) ::madvise(reinterpret_cast<void*>(begin), end() - begin, MADV_HUGEPAGE);
#endif
}

}  // namespace

// In the order in which they need each other. The world comes last: what stands in it uses all others up to
// its end.
struct Engine::Managers {
  SystemTime systemTime;
  Clock clock;
  Random random;
  std::optional<Workers> workers;  // where somebody watches
  Screen screen;
  TextService text;              // where there is no window
  std::optional<Window> window;  // a text service, too
  Canvas canvas;
  Mixer mixer;
  Speaker speaker;
  Input input;
  Tasks tasks;
  Tweens tweens;
  Layout layout;
  Painter painter;
  TouchRouter router;
  Resources resources;
  Parts parts;
  std::shared_ptr<void> game;
  World world;

  explicit Managers(const EngineOptions& options)
      : clock(options.time ? static_cast<TimeSource&>(*options.time) : systemTime),
        random(options.seed ? *options.seed : std::random_device()()),
        canvas(openCanvas(options)),
        speaker(!options.headless),
        resources({options.content}) {
    if (!options.headless) workers.emplace();
    world.setSceneMaker([this](const std::string& name) { resources.makeScene(name); });
    screen.resize(canvas.width(), canvas.height());
  }
  ~Managers() { tasks.cancel(); }

  Canvas openCanvas(const EngineOptions& options) {
    if (options.headless) return Canvas(options.width, options.height);
    return Canvas(window.emplace(options.title, options.width, options.height).native());
  }

  void draw() {
    canvas.begin({0, 0, 0, 1});
    screen.resize(canvas.width(), canvas.height());
    painter.draw();
  }
};

Engine::Engine(const EngineOptions& options)
    : options_(options), managers_((keepFreedMemory(), std::make_unique<Managers>(options))) {}

Engine::~Engine() = default;

void Engine::keep(std::shared_ptr<void> managers) { managers_->game = std::move(managers); }

void Engine::frame() {
  Managers& all = *managers_;
  if (options_.time) options_.time->now += 1. / options_.frameRate;
  if (all.window && !all.window->reportEvents()) quit();

  all.clock.beginFrame();
  all.input.beginFrame();
  all.world.changeScene();
  all.world.runStarts();
  all.world.runUpdates();
  all.router.dispatch();
  all.tasks.step();
  all.tweens.step();
  all.layout.apply();
  all.speaker.feed(all.mixer, all.clock.realFrameTime());
  if (all.clock.frameCount() % options_.drawEvery == 0) {
    all.draw();
    all.canvas.end();
  }
  all.tasks.endOfFrame();
  all.world.removeDestroyed();
}

void Engine::run(std::optional<int> frames) {
  using namespace std::chrono;
  auto next = steady_clock::now();
  for (int count = 0; !quitting_ && (!frames || count < *frames); ++count) {
    frame();
    if (options_.time) continue;
    next += nanoseconds(1'000'000'000 / options_.frameRate);
    next = std::max(next, steady_clock::now());  // a frame that was late doesn't make the others hurry
    std::this_thread::sleep_until(next);
  }
  // Whoever closes the game leaves it, unless he has left it already, with its window hidden.
  const bool isHidden = managers_->window && managers_->window->isHidden();
  if (quitting_ && !isHidden) managers_->input.paused();
}

void Engine::openAddress(const std::string& address) {
  const std::string start = lowerCase(address.substr(0, 8));
  if (!start.starts_with("http://") && start != "https://")
    Log::warning("not a web address: " + address);
  else if (managers_->window && SDL_OpenURL(address.c_str()) != 0)
    Log::warning("can't open " + address + ": " + SDL_GetError());
}

Image Engine::picture() {
  do managers_->draw();
  while (!managers_->canvas.isWhole());
  Image image = managers_->canvas.read();
  managers_->canvas.end();
  return image;
}
