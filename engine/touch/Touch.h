#pragma once
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Manager.h"
#include "engine/base/Token.h"
#include "engine/scene/SceneObject.h"

// One finger as the device reports it this frame. The mouse is one.
struct Touch {
  enum class Phase { Began, Moved, Stationary, Ended, Cancelled };
  int finger = 0;  // the lowest free number
  Phase phase = Phase::Began;
  Vec2 position;         // screen pixels from the bottom left
  Vec2 movement;         // since its last report
  float timePassed = 0;  // since its last report
};

// A press that a touch area took, as the components of its object hear of it.
struct Press {
  int finger = 0;
  Vec2 start, position, movement;  // screen pixels
  float squaredMoves = 0;          // sum of the squared movements so far
  double since = 0;                // real time at which it began
  Ref<SceneObject> object;         // that was pressed
  bool over = true;                // the finger is on it now
  bool used = false;               // it has given a long tap or a drag start, and gives no tap any more
  bool lost = false;               // somebody claimed the finger, or the device took it away
};

struct Typing;

// Implemented by components that react to fingers. The components of the pressed object are told of
// everything; those of the objects above it are asked whether they want the drag.
class TouchListener {
 public:
  virtual void pressed(const Press&) {}
  virtual void held(const Press&) {}      // each frame while the finger is down and nobody claimed it
  virtual void released(const Press&) {}  // once, also when the press was lost to somebody else
  // After `released`: where it was pressed, with neither a claim nor a long tap.
  virtual void tapped(const Press&) {}
  virtual void hovered(bool) {}             // a finger or the mouse is on it
  virtual void scrolled(Vec2 /*steps*/) {}  // the mouse wheel, first the object under it, then upwards

  // Asked when the finger moves, the pressed object first, then upwards. Who says yes has the finger for
  // itself and gets the rest, beginning with this movement; nobody else is told of it any more.
  virtual bool claims(const Press&) { return false; }
  virtual void dragged(const Press&) {}  // each frame, moving or not
  virtual void dropped(const Press&) {}
  // It said no but may say yes soon: those above it are not asked yet.
  virtual bool ponders(const Press&) const { return false; }

  // The object was pressed last, or code chose it: it gets what is typed.
  virtual void selected(bool) {}
  virtual void typed(const Typing&) {}

  // A disabled button: its object hears of no press. Whatever else of the same panel lies there gets it.
  virtual bool refuses() const { return false; }

 protected:
  ~TouchListener() = default;
};
