/*
 * Turns the engine's raw touches into gestures once per Update(). Each finger has a slot in
 * touches_ with its status of this frame and the last, and the later steps compare the two to
 * raise events. Pinch and two-finger drag look for a pair of swiping fingers, while swipe, tap and
 * touch follow one finger, tracked_. The touch step picks and releases that finger and runs last,
 * so the swipe and tap steps still see the frame in which it ends.
 */
#include "app/input/bsInputTouch.h"

#include <algorithm>

#include "app/Debug.h"
#include "engine/base/Clock.h"
#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

using Status = bsTouchData::Status;

namespace {

// Seconds.
constexpr double shortTapTimeThreshold = 0.5;
constexpr double doubleTapTimeThreshold = 0.3;
constexpr double longTapTimeThreshold = 0.6;

constexpr float leastScale = 0.001f;
// About 0.03 in length.
constexpr float leastMovement = 0.001f;  // squared
// A pinch uses the negated cosine, so its fingers must move more than 135 degrees apart.
constexpr float sameWay = 0.7071f;       // cosine of 45 degrees

bool moves(const bsTouchData& finger) { return finger.DeltaPosition.lengthSquared() >= leastMovement; }

// Divides by both lengths, so neither may be zero; FindPair() makes sure with moves().
float cosineBetween(Vec2 a, Vec2 b) { return (a.x * b.x + a.y * b.y) / (a.length() * b.length()); }

}  // namespace

// A screen 1080 wide gives a tap range of 36. Multi-touch is off until MultiTouchEnabled(true).
bsInputTouch::bsInputTouch() : tapRangeThreshold_(Screen::get().width() / 30) { MultiTouchEnabled(false); }

void bsInputTouch::MultiTouchEnabled(bool on) { Input::get().multiTouch = on; }

void bsInputTouch::Update() {
  UpdateTouchData();
  UpdatePinchEvent();
  UpdateTwoFingerDragEvent();
  UpdateSwipeEvent();
  UpdateTapEvent();
  UpdateTouchEvent();
}

void bsInputTouch::UpdateTouchData() {
  // One flag per slot, so touches_ must not grow beyond five without this.
  std::array<bool, 5> reported{};
  // Comes before the new statuses are written, so that a difference between the two means a change
  // in this frame.
  for (bsTouchData& data : touches_) data.UpdateStatusLast();
  TouchCount = static_cast<int>(Input::get().touches().size());
  for (const Touch& touch : Input::get().touches()) {
    // A negative finger number becomes a huge one here and is caught by the same check.
    const auto slot = static_cast<std::size_t>(touch.finger);
    if (slot >= touches_.size()) {
      Debug::LogError("touch.fingerId:" + std::to_string(touch.finger));
      continue;
    }
    reported[slot] = true;
    // The range goes in squared.
    touches_[slot].UpdateTouch(touch, doubleTapTimeThreshold, tapRangeThreshold_ * tapRangeThreshold_);
  }
  for (std::size_t i = 0; i < touches_.size(); ++i)
    if (!reported[i]) touches_[i].UpdateNone();
}

// ---- two fingers

bool bsInputTouch::Pair::isOver() const {
  return first->StatusCur != Status::Swipe || second->StatusCur != Status::Swipe;
}

// The first two swiping fingers that move decide: apart or together is a pinch, side by side a drag.
std::optional<bsInputTouch::Pair> bsInputTouch::FindPair(bool pinch) const {
  const bsTouchData* first = nullptr;
  for (const bsTouchData& data : touches_) {
    if (data.StatusCur != Status::Swipe || !moves(data)) continue;
    if (!first) {
      first = &data;
      continue;
    }
    const float cosine = cosineBetween(first->DeltaPosition, data.DeltaPosition);
    // Moves of (1, 0) and (-1, 0) have cosine -1 and make a pinch; (1, 0) and (0, 1) have 0 and
    // make neither gesture.
    if ((pinch ? -cosine : cosine) > sameWay) return Pair{first, &data};
    return {};
  }
  return {};
}

void bsInputTouch::UpdatePinchEvent() {
  if (!IsEventEnable(LockStatus::Pinch, OnPinchBegin, OnPinch, OnPinchEnd)) return;
  if (!pinch_) {
    pinch_ = FindPair(true);
    if (!pinch_) return;
    // Stays fixed for the whole pinch, so the scale is relative to its start: from 100 apart to
    // 150 gives 1.5.
    pinchStartDistance_ = pinch_->distance();
    RunPinchEvent(OnPinchBegin);
  } else if (pinch_->isOver()) {
    // The pair is dropped before the event, so a new one can be found from the next frame on.
    pinch_.reset();
    OnPinchEnd();
  } else {
    RunPinchEvent(OnPinch);
  }
}

void bsInputTouch::RunPinchEvent(const Event<float>& event) const {
  // Fingers that started at the same point give no ratio, so nothing is reported. The lower bound
  // keeps the scale above 0.
  if (pinchStartDistance_ != 0) event(std::max(pinch_->distance() / pinchStartDistance_, leastScale));
}

void bsInputTouch::UpdateTwoFingerDragEvent() {
  if (!IsEventEnable(LockStatus::TwoFingerDrag, OnTwoFingerDragBegin, OnTwoFingerDrag, OnTwoFingerDragEnd))
    return;
  if (!drag_) {
    drag_ = FindPair(false);
    if (drag_) RunTwoFingerDragEvent(OnTwoFingerDragBegin);
  } else if (drag_->isOver()) {
    drag_.reset();
    OnTwoFingerDragEnd();
  } else {
    RunTwoFingerDragEvent(OnTwoFingerDrag);
  }
}

void bsInputTouch::RunTwoFingerDragEvent(const Event<Vec2&>& event) const {
  // A copy, so a listener that changes the reference doesn't move the fingers.
  Vec2 posMiddle = (drag_->first->PositionCur + drag_->second->PositionCur) / 2;
  event(posMiddle);
}

// ---- one finger

void bsInputTouch::UpdateSwipeEvent() {
  if (!IsEventEnable(LockStatus::Swipe, OnSwipeBegin, OnSwipe, OnSwipeEnd, OnSwipeCancel)) return;
  if (!tracked_) {
    // The finger was released while the check above held this step back, so its end was missed;
    // the cancel closes the swipe, once.
    if (std::exchange(swipeEnable_, false)) OnSwipeCancel();
  } else if (tracked_->Turned(Status::Swipe)) {
    swipeEnable_ = true;
    OnSwipeBegin(*tracked_);
  } else if (tracked_->StatusCur == Status::Swipe) {
    OnSwipe(*tracked_);
  } else if (tracked_->Turned(Status::SwipeEnd)) {
    swipeEnable_ = false;
    OnSwipeEnd(*tracked_);
  } else if (tracked_->StatusCur == Status::Cancel && tracked_->StatusLast == Status::Swipe) {
    swipeEnable_ = false;
    OnSwipeCancel();
  }
}

void bsInputTouch::UpdateTapEvent() {
  if (!IsEventEnable(LockStatus::Tap, OnTap, OnTapShort, OnTapDouble, OnTapLong) || !tracked_) return;
  if (tracked_->StatusCur == Status::Hold) {
    // A hold raises OnTapLong once, after more than 0.6 seconds; the flag stops the frames that
    // follow.
    if (tracked_->LongTap || Clock::get().gameTime() - tracked_->TimeStart <= longTapTimeThreshold) return;
    tracked_->LongTap = true;
    OnTapLong(*tracked_);
  } else if (tracked_->Turned(Status::TapEnd)) {
    OnTap(*tracked_);
    // A tap of 0.55 seconds gets OnTap alone.
    if (tracked_->TimeEnd - tracked_->TimeStart >= shortTapTimeThreshold) return;
    OnTapShort(*tracked_);
    // Taps 2 and 4 of a row are double taps, tap 3 isn't.
    if (tracked_->TapCount % 2 == 0) OnTapDouble(*tracked_);
  }
}

void bsInputTouch::UpdateTouchEvent() {
  if (!IsEventEnable(LockStatus::Touch, OnTouchBegin, OnTouchMove, OnTouchStay, OnTouchEnd, OnTouchCancel))
    return;
  if (!tracked_) {
    // Takes the lowest slot that began in this frame. A finger that lands while another is tracked
    // isn't picked up later, since its Begin has passed.
    const auto begun = std::ranges::find_if(touches_, [](auto& data) { return data.Turned(Status::Begin); });
    if (begun == touches_.end()) return;
    tracked_ = &*begun;
    return OnTouchBegin(*tracked_);
  }
  const bsTouchData& data = *tracked_;
  const bool turned = data.StatusCur != data.StatusLast;
  switch (data.StatusCur) {
    case Status::Hold:
    case Status::Swipe:
      return data.Phase == Touch::Phase::Moved ? OnTouchMove(data) : OnTouchStay(data);
    case Status::TapEnd:
    case Status::SwipeEnd:
      // If the finger ended while this step was held back, the status no longer counts as turned:
      // no event is raised, but the finger is still released.
      if (turned) OnTouchEnd(data);
      tracked_ = nullptr;
      return;
    case Status::Cancel:
      if (turned) OnTouchCancel(data);
      tracked_ = nullptr;
      return;
    default:
      return;
  }
}
