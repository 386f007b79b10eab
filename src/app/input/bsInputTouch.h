#pragma once
#include <array>
#include <optional>

#include "app/bsSingleton.h"
#include "app/input/bsTouchData.h"
#include "engine/base/Event.h"

// Makes gestures of the fingers' raw touches, wherever on the screen they are. Taps, swipes and touches are
// those of one finger: the first that came down. They are seen only while somebody listens to one of the
// touch events.
class bsInputTouch : public bsSingleton<bsInputTouch> {
 public:
  Event<const bsTouchData&> OnTouchBegin, OnTouchMove, OnTouchStay, OnTouchEnd, OnTouchCancel;
  Event<const bsTouchData&> OnTap, OnTapShort, OnTapDouble, OnTapLong;
  Event<const bsTouchData&> OnSwipeBegin, OnSwipe, OnSwipeEnd;
  Event<> OnSwipeCancel;
  Event<float> OnPinchBegin, OnPinch;  // how far apart the fingers are, by their distance at the start
  Event<> OnPinchEnd;
  Event<Vec2&> OnTwoFingerDragBegin, OnTwoFingerDrag;  // the point between the fingers
  Event<> OnTwoFingerDragEnd;

  // Leaves only one kind of event.
  enum class LockStatus { None, Touch, Tap, Swipe, Pinch, TwoFingerDrag } EventLockStatus = LockStatus::None;

  bsInputTouch();
  // Pinches and two-finger drags need it. It is off unless the screen that wants them turns it on.
  static void MultiTouchEnabled(bool on);

  void Update();

  int TouchCount = 0;  // the fingers that the device reports in this frame
  const bsTouchData* GetTouchDataDuringTouchEvent() const { return tracked_; }  // the one finger, or null

 private:
  struct Pair {
    const bsTouchData *first, *second;
    float distance() const { return (first->PositionCur - second->PositionCur).length(); }
    bool isOver() const;
  };

  template <class... Events>
  bool IsEventEnable(LockStatus stage, const Events&... events) const {
    return (EventLockStatus == LockStatus::None || EventLockStatus == stage) && (!events.empty() || ...);
  }
  void UpdateTouchData();
  void UpdatePinchEvent();
  void UpdateTwoFingerDragEvent();
  void UpdateSwipeEvent();
  void UpdateTapEvent();
  void UpdateTouchEvent();
  void RunPinchEvent(const Event<float>& event) const;
  void RunTwoFingerDragEvent(const Event<Vec2&>& event) const;
  std::optional<Pair> FindPair(bool pinch) const;

  const float tapRangeThreshold_;       // screen pixels
  std::array<bsTouchData, 5> touches_;  // by finger
  bsTouchData* tracked_ = nullptr;
  bool swipeEnable_ = false;  // a swipe has begun and not ended
  std::optional<Pair> pinch_, drag_;
  float pinchStartDistance_ = 0;
};
