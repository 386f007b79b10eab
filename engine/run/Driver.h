#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Underway.h"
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
  using Start = std::function<void(Engine&)>;

  // Without a data folder of its own the client gets an empty one that goes with it.
  explicit Driver(const Start& start, std::filesystem::path data = {});
  virtual ~Driver();

  // No frame passes, and no time, while a request or a download is Underway, however busy the machine is. A
  // test of what happens meanwhile switches that off.
  bool waits = true;
  void frames(int count = 1);
  // Asked before each frame. What is absent makes it false.
  void until(const std::function<bool()>& condition, int limit = 600,
             std::source_location where = std::source_location::current());

  Ref<SceneObject> find(std::string_view path) const;
  bool shows(std::string_view path) const { return find(path)->isActiveInTree(); }
  Vec2 pointOf(std::string_view path) const;                   // its origin on the screen
  Vec2 way(std::string_view from, std::string_view to) const;  // between two origins, in virtual pixels
  // Whether a finger on its middle would press it: it is there, shown, and nothing lies over it.
  bool reaches(std::string_view path) const { return blocked(find(path)).empty(); }

  // These wait until the object can be reached.
  void tap(std::string_view path) { longTap(path, 0); }
  void tap(Ref<SceneObject> object);
  void longTap(std::string_view path, double seconds = 1);
  void drag(std::string_view path, Vec2 virtualPixels);
  void dragTo(std::string_view from, std::string_view to) { drag(from, way(from, to)); }
  void typeInto(std::string_view path, std::string_view text) { tap(path), type(text); }
  // These touch whatever lies at a point of the screen. A flick lets go in full motion.
  void press(Vec2 point, double seconds = 0);
  void swipe(Vec2 from, Vec2 virtualPixels, bool flicks = false);

  void type(std::string_view text);
  void key(const std::string& name);  // "Return", "Left"
  void back();
  void pause();
  void resume(double secondsLater = 0);

  void save(const std::filesystem::path& png);  // a picture of what is to be seen
  [[noreturn]] void fail(const std::string& what);

  // What the client logged. Errors end the test unless they are expected.
  bool expectsErrors = false;
  std::vector<std::string> errors, warnings;

 protected:
  // An empty one, removed at the end.
  struct Folder {
    Folder();
    ~Folder();
    std::filesystem::path path;
  };

  // For those who start the client later, or several times; the clock goes on.
  Driver();
  void begin(const Start& start, std::filesystem::path data);
  void end() { engine_.reset(); }

  virtual void beforeFrame(DateTime /*itsTime*/) {}
  virtual void acted() {}  // the player has done something

 private:
  std::string blocked(Ref<SceneObject> object) const;  // why it can't be reached; empty: it can
  Vec2 waitFor(const std::function<Ref<SceneObject>()>& object, std::string_view name);
  void waitForTheWire();

  std::optional<Folder> ownFolder_;
  SteppedTime time_;
  Underway underway_;
  std::optional<Engine> engine_;
};
