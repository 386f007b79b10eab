#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/touch/Touch.h"

// Something typed: text as the desktop's input method gives it, the text it is still composing, or a key.
struct Typing {
  enum class Kind { Text, Composition, Key };
  Kind kind = Kind::Text;
  std::string text;  // a key's name is "A", "Left", "Return"
  int cursor = 0;    // in the composition, counted in characters
  bool shift = false, control = false;
};

// What the device reports: fingers, keys, typed text, the back key, being hidden and shown. Whoever owns the
// window (or a test) tells it; the game reads it or subscribes.
class Input : public Manager<Input> {
 public:
  Input();

  // ---- this frame
  std::span<const Touch> touches() const { return touches_; }
  bool touchBegan() const;                             // a finger has just come down
  bool touchHeld() const;                              // any finger is down
  bool backReleased() const { return backReleased_; }  // the back key; never the one that ended a composition
  bool keyPressed(std::string_view name) const;        // "P", "F1"; for developers' screens
  std::span<const Typing> typings() const { return typings_; }
  Vec2 wheel() const { return wheel_; }  // steps turned, and where
  Vec2 wheelPoint() const { return wheelPoint_; }
  std::optional<Vec2> pointer() const { return pointer_; }  // where the mouse is, pressed or not
  bool mouseHeld[2] = {};                                   // the left button and the right one

  bool multiTouch = false;  // off: only the first finger is reported

  Event<> paused;   // hidden, minimised or closed; fingers that are down are cancelled
  Event<> resumed;  // shown again

  // ---- for the owner of the window or a test
  // However much is told between two frames, each finger does one thing a frame: it comes down, moves or
  // leaves. So a tap shorter than a frame is seen, and so is a flick.
  void fingerDown(std::int64_t id, Vec2 screenPoint);
  void fingerMoved(std::int64_t id, Vec2 screenPoint);
  void fingerUp(std::int64_t id, Vec2 screenPoint);
  void cancelFingers();
  void mirrorFinger(bool on);  // a second finger across the screen's centre from the first: pinches by mouse
  void pointAt(std::optional<Vec2> screenPoint);  // the mouse moved; nothing: it left the window
  void turnWheel(Vec2 steps, Vec2 screenPoint);
  void keyDown(std::string_view name, bool shift = false, bool control = false);
  void typeText(std::string_view text);
  void compose(std::string_view text, int cursor);  // empty: the composition ended
  void releaseBack();

  void beginFrame();  // makes what was reported since the last frame this frame's

 private:
  struct Report {
    enum Kind { Down, Moved, Up, Cancelled } kind;
    std::int64_t id;
    Vec2 position;
  };
  struct Leader {  // the finger that the mirrored one follows
    std::int64_t id;
    Vec2 position;
  };
  bool take(const Report& report);  // false: it has to wait for the next frame
  bool takeDown(const Report& report);
  void move(Touch& touch, Vec2 position);
  void report(Report::Kind kind, std::int64_t id, Vec2 position);

  std::vector<Touch> touches_;     // by finger number
  std::vector<std::int64_t> ids_;  // the device's, for each of them
  std::vector<Report> reports_, waiting_;
  std::vector<Typing> typings_, nextTypings_;
  std::optional<Leader> leader_;
  std::optional<Vec2> pointer_;
  Vec2 wheel_, nextWheel_, wheelPoint_;
  bool mirrored_ = false;
  bool backReleased_ = false, nextBack_ = false;
  bool composing_ = false;
  bool composed_ = false;     // a composition ended since the last frame
  bool escapeTaken_ = false;  // the key that is down belongs to the input method
  Token whenPaused_;
};
