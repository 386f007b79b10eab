#pragma once
#include "engine/base/Event.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Motion.h"

enum class TweenStyle { Once, Loop, PingPong };
std::span<const std::string_view> namesOf(TweenStyle);

// Changes one value of its object over time. Runs in real time, so that a frozen game's dialogs still close,
// unless it is given game time.
//
// Switched off it stands still where it is; switched on it goes on. One whose object is hidden has nothing to
// show: it comes to its end at once, so that nobody waits for it in vain.
class Tween : public Motion {
 public:
  static const ComponentKind kind;
  static constexpr int byCode = -1;  // the group of those that `tweenTo` made

  int group = 0;
  float delay = 0;
  float duration = 1;
  Curve curve = Curve::Linear;
  TweenStyle style = TweenStyle::Once;
  bool gameTime = false;
  bool autoplay = false;  // plays from the moment its object is first active
  Event<> finished;  // each time it comes to its end, never inside the call that plays it; a loop has none

  // Goes on from where it is; one that stood still lets its delay pass first. Switches it on.
  void play(bool forward = true);
  void restart(bool forward = true);  // from the beginning in that direction, which shows at once
  void reset();                       // shows the start value; if it plays, it goes on forward from there
  void stop() { rest(); }
  bool playing() const { return going(); }
  bool forward() const { return forward_; }

  float factor() const;  // 0 at the start value, 1 at the end value
  void setFactor(float factor);

  void wake() override;

 protected:
  virtual void apply(float factor) = 0;  // with the curve already in it
  void begin();                          // from the start value, without showing it yet
  bool advance() override;

 private:
  void direct(bool forward, float factor);
  void move(float time);
  void show() { apply(along(curve, factor())); }

  bool forward_ = true;
  // In durations since it began in its direction; beyond 1 a ping-pong is on its way back.
  float progress_ = 0;
  float wait_ = 0;  // what is left of the delay
};
