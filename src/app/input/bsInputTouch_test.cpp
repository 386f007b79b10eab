/*
 * Plays scripted finger positions through Input into bsInputTouch and compares the events that
 * come out, joined to one text, with the expected text. The fixture subscribes to every event of
 * the class and writes down its name, with a number where it carries one. For each frame of a
 * script play() tells Input about the fingers, steps the time and calls Update(). The order in
 * which Update() sends its events is therefore part of what is checked.
 */
#include "app/input/bsInputTouch.h"

#include <gmock/gmock.h>

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

namespace {

// Fingers as they are seen every eighth of a second: "5*0,0 | 0,0 90,0 | -" is one that stays for five
// frames, a second one that joins it 90 pixels to the right, and then none; "x" takes them all away.
struct InputTouch : testing::Test {
  // The order of the members matters. touch comes after the screen because its tap range is const
  // and so is fixed at construction; the subscriptions come after touch and so end before it is
  // destroyed.
  SteppedTime time;
  Clock clock{time};
  Screen screen;  // 960 pixels wide, so a tap may move 32
  Input input;
  bsInputTouch touch;
  std::vector<Vec2> down;
  std::vector<Token> subscriptions;
  std::string log;  // an event that comes frame after frame is noted once

  InputTouch() {
    EXPECT_FALSE(input.multiTouch);
    bsInputTouch::MultiTouchEnabled(true);
    // Takes the argument types from the event, and the overloads of note() choose what to write.
    // The order of the calls below counts: a later test drops the first five tokens, which have to
    // be those of the touch events.
    const auto listen = [this]<class... Args>(const char* name, Event<Args...>& event) {
      subscriptions.push_back(event.subscribe([this, name](Args... args) { note(name, args...); }));
    };
    listen("Touch", touch.OnTouchBegin);
    listen("Move", touch.OnTouchMove);
    listen("Stay", touch.OnTouchStay);
    listen("End", touch.OnTouchEnd);
    listen("Cancel", touch.OnTouchCancel);
    listen("Tap", touch.OnTap);
    listen("TapShort", touch.OnTapShort);
    listen("TapDouble", touch.OnTapDouble);
    listen("TapLong", touch.OnTapLong);
    listen("SwipeBegin", touch.OnSwipeBegin);
    listen("Swipe", touch.OnSwipe);
    listen("SwipeEnd", touch.OnSwipeEnd);
    listen("SwipeCancel", touch.OnSwipeCancel);
    listen("PinchBegin", touch.OnPinchBegin);
    listen("Pinch", touch.OnPinch);
    listen("PinchEnd", touch.OnPinchEnd);
    listen("DragBegin", touch.OnTwoFingerDragBegin);
    listen("Drag", touch.OnTwoFingerDrag);
    listen("DragEnd", touch.OnTwoFingerDragEnd);
  }

  void note(const std::string& name) { add(name); }
  void note(const std::string& name, const bsTouchData&) { add(name); }
  void note(const std::string& name, float scale) { add(name + ":" + printNumber(scale)); }
  // Only x is written: a middle that goes from 50,50 to 90,50 shows as 50 and then 90.
  void note(const std::string& name, Vec2& middle) { add(name + ":" + printNumber(middle.x)); }
  void add(const std::string& event) {
    // The space in front keeps "End" from matching the tail of "SwipeEnd". Only the last name is
    // compared, so events that take turns are written again in each frame.
    if (!log.ends_with(" " + event)) log += " " + event;
  }

  std::string play(std::string_view frames) {
    log.clear();
    for (std::string frame : split(frames, " | ")) {
      int times = 1;
      if (const auto star = frame.find('*'); star != std::string::npos) {
        times = *parseNumber<int>(frame.substr(0, star));
        frame = frame.substr(star + 1);
      }
      while (times-- > 0) play(split(frame, " "));
    }
    return log;
  }
  void play(const std::vector<std::string>& fingers) {
    if (fingers[0] == "x") input.cancelFingers(), down.clear();
    for (std::size_t i = 0; i < std::max(fingers.size(), down.size()); ++i) {
      const auto place = i < fingers.size() ? split(fingers[i], ",") : std::vector<std::string>();
      const auto id = static_cast<std::int64_t>(i);
      // Anything but two numbers lifts the finger if it is down. A finger told to move to where it
      // already is counts as staying.
      if (place.size() == 2) {
        const Vec2 at{*parseNumber<float>(place[0]), *parseNumber<float>(place[1])};
        if (i < down.size())
          input.fingerMoved(id, at), down[i] = at;
        else
          input.fingerDown(id, at), down.push_back(at);
      } else if (i < down.size()) {
        input.fingerUp(id, down[i]);
        down.resize(i);
      }
    }
    // Input must know the fingers before its frame begins, and Update() comes last because it
    // reads the touches of that frame.
    time.now += 0.125;
    clock.beginFrame();
    input.beginFrame();
    touch.Update();
  }
};

// Four frames down make 0.5 s, which is too long for a short tap. The second half of a double tap
// may begin 0.125 s after the first has ended, but not 0.375 s after.
TEST_F(InputTouch, TouchesBecomeGestures) {
  // A pinch is measured from the frame in which it begins. There the fingers are 480 apart, not
  // the 400 of their first frame, so 660 gives 660 / 480 = 1.375. Fingers on one point give 0.001,
  // not 0.
  const struct {
    const char *what, *frames, *events;
  } cases[] = {
      {"short tap", "0,0 | 0,0 | -", " Touch Stay Tap TapShort End"},
      {"half a second is no short tap", "4*0,0 | -", " Touch Stay Tap End"},
      {"double tap", "0,0 | - | 32,0 | -", " Touch Tap TapShort End Touch Tap TapShort TapDouble End"},
      {"too far apart", "0,0 | - | 33,0 | -", " Touch Tap TapShort End Touch Tap TapShort End"},
      {"too late", "0,0 | 3*- | 0,0 | -", " Touch Tap TapShort End Touch Tap TapShort End"},
      {"four taps are two double taps", "0,0 | - | 0,0 | - | 0,0 | - | 0,0 | -",
       " Touch Tap TapShort End Touch Tap TapShort TapDouble End"
       " Touch Tap TapShort End Touch Tap TapShort TapDouble End"},
      {"long tap", "5*0,0 | 3*0,0 | -", " Touch Stay TapLong Stay Tap End"},
      {"moving within the range", "0,0 | 32,0 | -", " Touch Move Tap TapShort End"},
      {"swipe", "0,0 | 33,0 | 60,0 | 60,0 | -", " Touch SwipeBegin Move Swipe Move Swipe Stay SwipeEnd End"},
      {"swipe taken away", "0,0 | 33,0 | x", " Touch SwipeBegin Move SwipeCancel Cancel"},
      {"tap taken away", "0,0 | 0,0 | x", " Touch Stay Cancel"},
      {"the second finger has no gestures of its own", "0,0 | 0,0 500,0 | 2*0,0 500,90 | 0,0 | -",
       " Touch Stay Tap End"},
      {"pinch", "100,0 500,0 | 60,0 540,0 | 2*0,0 660,0 | 0,0 | -",
       " Touch PinchBegin:1 SwipeBegin Move Pinch:1.375 Swipe Move Pinch:1.375 Swipe Stay PinchEnd Swipe "
       "Stay SwipeEnd End"},
      {"pinch to a point", "0,0 500,0 | 100,0 400,0 | 250,0 250,0",
       " Touch PinchBegin:1 SwipeBegin Move Pinch:0.001 Swipe Move"},
      {"two-finger drag", "0,0 100,0 | 0,50 100,50 | 40,50 140,50 | 40,50 | -",
       " Touch DragBegin:50 SwipeBegin Move Drag:90 Swipe Move DragEnd Swipe Stay SwipeEnd End"},
      {"fingers that go crosswise", "0,0 100,0 | 0,50 150,0", " Touch SwipeBegin Move"},
  };
  for (auto& [what, frames, events] : cases) {
    EXPECT_EQ(play(frames), events) << what;
    // Five frames without a finger take 0.625 s, so a tap that ends one case can't become the
    // first half of a double tap in the next.
    play("x | 4*-");
  }
}

TEST_F(InputTouch, ALockLeavesOneKind) {
  touch.EventLockStatus = bsInputTouch::LockStatus::Pinch;
  EXPECT_EQ(play("100,0 500,0 | 60,0 540,0 | -"), " PinchBegin:1 PinchEnd");
  touch.EventLockStatus = bsInputTouch::LockStatus::None;
  play("0,0 | 50,0");
  touch.EventLockStatus = bsInputTouch::LockStatus::Touch;
  play("-");
  // The finger left while the lock kept swipe events back, so the swipe still counts as begun. The
  // first frame without the lock closes it with a cancel.
  touch.EventLockStatus = bsInputTouch::LockStatus::None;
  EXPECT_EQ(play("-"), " SwipeCancel");  // its end was missed
}

TEST_F(InputTouch, FollowsTheFirstFinger) {
  play("0,0 500,0");
  EXPECT_EQ(touch.TouchCount, 2);
  ASSERT_TRUE(touch.GetTouchDataDuringTouchEvent());
  EXPECT_EQ(touch.GetTouchDataDuringTouchEvent()->PositionCur, Vec2());
  play("x | -");
  EXPECT_EQ(touch.TouchCount, 0);
  EXPECT_FALSE(touch.GetTouchDataDuringTouchEvent());
}

TEST_F(InputTouch, NoGestureWithoutSomebodyWhoListensToTouches) {
  subscriptions.erase(subscriptions.begin(), subscriptions.begin() + 5);
  EXPECT_EQ(play("0,0 | -"), "");
}

}  // namespace
