/*
 * Turns the phases that the device reports for one finger into a status, which tells a tap from a
 * swipe. Each step depends on StatusLast, so UpdateStatusLast() has to run before the frame's
 * UpdateTouch() or UpdateNone().
 */
#include "app/input/bsTouchData.h"

#include "engine/base/Clock.h"

void bsTouchData::UpdateTouch(const Touch& touch, double doubleTapTime, float tapRangeSqr) {
  switch (touch.phase) {
    case Touch::Phase::Began:
      OnBegan(touch, doubleTapTime, tapRangeSqr);
      break;
    case Touch::Phase::Moved:
      OnMoved(touch, tapRangeSqr);
      break;
    case Touch::Phase::Stationary:
      if (StatusLast == Status::Begin) StatusCur = Status::Hold;
      break;
    case Touch::Phase::Ended:
      OnEnded(touch);
      break;
    case Touch::Phase::Cancelled:
      StatusCur = Status::Cancel;
      break;
  }
  // Relies on Ended and Cancelled being the last phases. A finger that leaves keeps its last
  // movement.
  if (touch.phase < Touch::Phase::Ended) {
    DeltaPosition = touch.movement;
    DeltaTime = touch.timePassed;
  }
  Phase = touch.phase;
  PositionCur = touch.position;
  FingerId = touch.finger;
}

void bsTouchData::OnBegan(const Touch& touch, double doubleTapTime, float tapRangeSqr) {
  const double now = Clock::get().gameTime();
  // Only a tap can be continued; after a swipe the count starts again. With a range of 32 the
  // limit is 1024, so 32 pixels still pass and 33 (1089) don't.
  const bool goesOn = StatusLast == Status::TapEnd && now - TimeEnd <= doubleTapTime &&
                      (PositionEnd - touch.position).lengthSquared() <= tapRangeSqr;
  if (!goesOn) TapCount = 0;
  StatusCur = Status::Begin;
  PositionStart = touch.position;
  TimeStart = now;
  LongTap = false;
}

void bsTouchData::OnMoved(const Touch& touch, float tapRangeSqr) {
  // A swipe stays one, even if the finger returns to its start.
  if (StatusLast != Status::Begin && StatusLast != Status::Hold) return;
  const bool away = (PositionStart - touch.position).lengthSquared() > tapRangeSqr;
  StatusCur = away ? Status::Swipe : Status::Hold;
}

void bsTouchData::OnEnded(const Touch& touch) {
  // An end that is reported again must not count as another tap.
  if (StatusLast == Status::TapEnd || StatusLast == Status::SwipeEnd || StatusLast == Status::Cancel) return;
  StatusCur = StatusLast == Status::Swipe ? Status::SwipeEnd : Status::TapEnd;
  PositionEnd = touch.position;
  TimeEnd = Clock::get().gameTime();
  ++TapCount;
}

void bsTouchData::UpdateNone() {
  if (StatusLast == Status::Begin || StatusLast == Status::Hold || StatusLast == Status::Swipe)
    StatusCur = Status::Cancel;
}
