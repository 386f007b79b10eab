/*
 * Runs the client under a stepped clock and acts as its player: it finds objects by path, waits
 * until they can be touched, and sends touches, text and keys. Game time passes through frames,
 * which can first wait for real work under way, then calls beforeFrame, runs one engine frame and
 * fails on a logged error. The touch methods wait for a free target before they press, and then
 * call acted. A failure saves a picture and throws.
 */
#include "engine/run/Driver.h"

#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/base/Workers.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchArea.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Widget.h"

namespace fs = std::filesystem;

Driver::Folder::Folder() {
  // mkdtemp writes the final name over the X's in place, so the string afterwards holds the real
  // path.
  std::string name = fs::temp_directory_path() / "client-XXXXXX";
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make the folder " + name);
  path = name;
}

Driver::Folder::~Folder() {
  // The overload with an error code keeps a failed removal from throwing out of the destructor.
  std::error_code ignored;
  fs::remove_all(path, ignored);
}

namespace {

constexpr std::int64_t finger = 1;
constexpr int patience = 600;  // frames

// With CLIENT_WINDOW in the environment the client has a player's window and sound, and draws every frame.
EngineOptions optionsOf(SteppedTime& time, fs::path data) {
  EngineOptions options;
  options.headless = !std::getenv("CLIENT_WINDOW");
  if (options.headless) options.drawEvery = 120;  // drawing would take most of a long test's time
  options.seed = 1;
  options.time = &time;
  options.data = std::move(data);
  return options;
}

// Depth first, and what is shown before what isn't.
Ref<SceneObject> findBelow(const SceneObject& top, std::string_view path, bool active) {
  for (auto& child : top.children()) {
    auto found = child->find(path);
    // A match in the wrong state doesn't end the search, which goes on below that child.
    if (found && found->isActiveInTree() == active) return found;
    if ((found = findBelow(*child, path, active))) return found;
  }
  return {};
}

Vec2 middleOf(const SceneObject& object) {
  const auto area = object.get<TouchArea>();
  const auto widget = object.get<Widget>();
  // A touch area goes before a widget, and an object with neither is touched at its origin. The
  // camera isn't checked here, so blocked has to rule out a missing one first.
  const Vec2 middle = area ? area->area().center() : widget ? widget->localArea().center() : Vec2{};
  return Painter::get().cameraOf(object)->toScreen(object.transform()(middle));
}

bool isWithin(Ref<SceneObject> object, Ref<SceneObject> top) {
  while (object && object != top) object = object->parent();
  return bool(object);
}

// The statement that stands there.
std::string sourceAt(const std::source_location& where) {
  std::ifstream file(where.file_name());
  // Lines are joined from the given one to the first that ends in a semicolon, so a call over
  // several lines is quoted whole. An unreadable file leaves just the name and line.
  std::string line, text;
  for (unsigned number = 1; std::getline(file, line) && !text.ends_with(';'); ++number)
    if (number >= where.line()) text += (text.empty() ? "" : " ") + trim(line);
  return std::string(where.file_name()) + ":" + std::to_string(where.line()) + ": " + text;
}

}  // namespace

Driver::Driver() {
  // Set before the engine exists, so that errors during its start are kept too. The sink holds
  // this, which is why the destructor has to take it out.
  Log::setSink([this](Log::Level level, std::string_view line) {
    if (level < Log::Level::Warning) return;
    std::cerr << line << '\n';
    (level == Log::Level::Error ? errors : warnings).emplace_back(line);
  });
}

Driver::Driver(const Start& start, fs::path data) : Driver() {
  begin(start, data.empty() ? ownFolder_.emplace().path : std::move(data));
}

Driver::~Driver() { Log::setSink(nullptr); }

void Driver::begin(const Start& start, fs::path data) {
  start(engine_.emplace(optionsOf(time_, std::move(data))));
}

void Driver::frames(int count) {
  while (count-- > 0) {
    if (waits) waitForTheWire();
    // beforeFrame gets the time one frame ahead of the clock, before the engine runs that frame.
    beforeFrame(time_.localTime() + TimeSpan::seconds(1. / engine_->options().frameRate));
    engine_->frame();
    if (!errors.empty() && !expectsErrors) fail("the client logged an error: " + errors.back());
  }
}

// Waits in real time while the game's clock stands still, so a slow request doesn't use up frames
// of a limit.
void Driver::waitForTheWire() {
  using namespace std::chrono;
  const auto isOver = [this] { return underway_.isOver() && Workers::isOver(Workers::lastBegun()); };
  for (const auto end = steady_clock::now() + 1min; !isOver(); std::this_thread::sleep_for(100us))
    if (steady_clock::now() > end)
      fail("a request, a download or a picture has been under way for a real minute");
}

void Driver::until(const std::function<bool()>& condition, int limit, std::source_location where) {
  const auto holds = [&] {
    try {
      return condition();
    } catch (const AbsentError&) {
      // A missing object counts as not yet, so a condition may look for things that are still to
      // come.
      return false;
    }
  };
  for (int i = 0; !holds(); ++i) {
    // The condition is asked before the first frame and after each one: with a limit of 3 it is
    // asked four times, and three frames pass.
    if (i == limit) fail("waited " + std::to_string(limit) + " frames in vain at " + sourceAt(where));
    frames();
  }
}

// ---- what there is

Ref<SceneObject> Driver::find(std::string_view path) const {
  // The first piece is looked up from the world, and each later one may lie at any depth below the
  // object before it. A shown match is preferred to a hidden one, but an earlier piece isn't
  // searched again when a later one is missing.
  const auto pieces = split(path, "/…/");
  auto found = World::get().find(pieces[0]);
  for (std::size_t i = 1; i < pieces.size() && found; ++i) {
    const SceneObject& top = *found;
    found = findBelow(top, pieces[i], true);
    if (!found) found = findBelow(top, pieces[i], false);
  }
  return found;
}

Vec2 Driver::pointOf(std::string_view path) const {
  const auto object = find(path);
  return Painter::get().cameraOf(*object)->toScreen(object->transform()(Vec2{}));
}

Vec2 Driver::way(std::string_view from, std::string_view to) const {
  // In virtual pixels, as drag expects, since swipe divides by the same pixel size.
  return (pointOf(to) - pointOf(from)) * Screen::get().pixelSize();
}

std::string Driver::blocked(Ref<SceneObject> object) const {
  if (!object) return "there is no such object";
  if (!object->isActiveInTree()) return "it is hidden";
  if (!Painter::get().cameraOf(*object)) return "no camera shows it";
  const auto pressed = TouchRouter::get().objectAt(middleOf(*object));
  if (!pressed) return "nothing takes touches there";
  // A touch taken by the object itself or by a parent counts as reaching it, as with a label
  // inside a button.
  return isWithin(object, pressed) ? "" : "\"" + pressed->name() + "\" lies over it";
}

// ---- what the player does

Vec2 Driver::waitFor(const std::function<Ref<SceneObject>()>& object, std::string_view name) {
  std::string reason;
  // The object is looked up anew on each turn, because it may appear or be replaced while frames
  // pass.
  for (int i = 0; !(reason = blocked(object())).empty(); ++i) {
    if (i == patience) fail("can't touch \"" + std::string(name) + "\": " + reason);
    frames();
  }
  return middleOf(*object());
}

void Driver::tap(Ref<SceneObject> object) {
  press(waitFor([=] { return object; }, std::string(object ? object->name() : "")));
}

void Driver::longTap(std::string_view path, double seconds) {
  press(waitFor([&] { return find(path); }, path), seconds);
}

void Driver::drag(std::string_view path, Vec2 virtualPixels) {
  swipe(waitFor([&] { return find(path); }, path), virtualPixels);
}

void Driver::press(Vec2 point, double seconds) {
  Input::get().fingerDown(finger, point);
  const double end = time_.now + seconds;
  // At least one frame runs between down and up, even for 0 seconds, so the client sees the finger
  // down.
  do frames();
  while (time_.now < end);
  Input::get().fingerUp(finger, point);
  frames();
  acted();
}

// Slowly, and the finger rests at the end, so that nothing glides on.
void Driver::swipe(Vec2 from, Vec2 virtualPixels, bool flicks) {
  // A flick lets go while still moving, with three long steps and no rest.
  const int steps = flicks ? 3 : 10, rest = flicks ? 0 : 5;
  const Vec2 way = virtualPixels / Screen::get().pixelSize();
  Input::get().fingerDown(finger, from);
  frames();
  for (int i = 1; i <= steps; ++i) {
    Input::get().fingerMoved(finger, from + way * (static_cast<float>(i) / static_cast<float>(steps)));
    frames();
  }
  frames(rest);
  Input::get().fingerUp(finger, from + way);
  frames();
  acted();
}

void Driver::type(std::string_view text) {
  Input::get().typeText(text);
  frames();
  acted();
}

void Driver::key(const std::string& name) {
  Input::get().keyDown(name);
  frames();
  acted();
}

void Driver::back() {
  Input::get().releaseBack();
  frames();
  acted();
}

void Driver::pause() { Input::get().paused(); }

void Driver::resume(double secondsLater) {
  // The clock leaps before the client is told, so it finds the time away already passed when it
  // resumes.
  time_.now += secondsLater;
  Input::get().resumed();
  frames();
  acted();
}

void Driver::save(const fs::path& png) { writeFile(png, engine_->picture().encode()); }

void Driver::fail(const std::string& what) {
  // The process number keeps test runs side by side from overwriting each other's picture; a later
  // failure in the same process replaces it.
  const fs::path file = fs::temp_directory_path() / ("client-" + std::to_string(getpid()) + ".png");
  save(file);
  throw std::runtime_error(what + "\na picture of the client: " + file.string());
}
