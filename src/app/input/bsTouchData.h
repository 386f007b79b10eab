#pragma once
#include "engine/touch/Touch.h"

// One finger and what it has done so far. It keeps its end until that finger comes down again, which is how a
// double tap is known.
class bsTouchData {
 public:
  enum class Status { None, Begin, Hold, Swipe, TapEnd, SwipeEnd, Cancel };

  int FingerId = 0;
  Status StatusCur = Status::None, StatusLast = Status::None;  // of this frame and of the one before
  Touch::Phase Phase = Touch::Phase::Began;
  Vec2 PositionStart, PositionCur, PositionEnd;  // screen pixels
  double TimeStart = 0, TimeEnd = 0;             // game time
  Vec2 DeltaPosition;
  float DeltaTime = 0;
  int TapCount = 0;      // in a quick series; an even one is a double tap
  bool LongTap = false;  // has been reported

  bool Turned(Status status) const { return StatusCur == status && StatusLast != status; }

  void UpdateStatusLast() { StatusLast = StatusCur; }
  void UpdateTouch(const Touch& touch, double doubleTapTime, float tapRangeSqr);
  void UpdateNone();  // the device says nothing of the finger

 private:
  void OnBegan(const Touch& touch, double doubleTapTime, float tapRangeSqr);
  void OnMoved(const Touch& touch, float tapRangeSqr);
  void OnEnded(const Touch& touch);
};
