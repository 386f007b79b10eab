#pragma once
#include <filesystem>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/run/Engine.h"
#include "engine/scene/SceneObject.h"

// Plays the real client in a test, without a display and with a clock of its own:
//
//   Driver client(startGame);
//   client.tap("title/btn_start");
//   client.until([&] { return World::get().sceneName() == "home"; });
//
// What doesn't come about, or an error that the client logs, ends the test with an exception that says what
// was waited for and where a picture of the client is.
//
// Paths are those of World::find, and "…" stands for any objects between: "DialogHolder/…/btn_r".
class Driver {
 public:
  // Without a data folder of its own the client gets an empty one that goes with it.
  explicit Driver(const std::function<void(Engine&)>& start, std::filesystem::path data = {});
  ~Driver();

  void frames(int count = 1);
  // Asked before each frame. What is absent makes it false.
  void until(const std::function<bool()>& condition, int limit = 600,
             std::source_location where = std::source_location::current());

  Ref<SceneObject> find(std::string_view path) const;
  // Whether a finger on its middle would press it: it is there, shown, and nothing lies over it.
  bool reaches(std::string_view path) const { return blocked(path).empty(); }

  // These wait until the object can be reached.
  void tap(std::string_view path) { longTap(path, 0); }
  void longTap(std::string_view path, double seconds = 1);
  void drag(std::string_view path, Vec2 virtualPixels);

  void type(std::string_view text);
  void key(const std::string& name);  // "Return", "Left"
  void back();
  void pause();
  void resume(double secondsLater = 0);

  void save(const std::filesystem::path& png);  // a picture of what is to be seen

  // Errors that the client logged, when they are expected.
  bool expectsErrors = false;
  std::vector<std::string> errors;

 private:
  struct Folder;

  std::string blocked(std::string_view path) const;  // why it can't be reached; empty: it can
  void waitFor(std::string_view path);
  [[noreturn]] void fail(const std::string& what);

  std::unique_ptr<Folder> ownFolder_;
  SteppedTime time_;
  Engine engine_;
};
