/*
 * Tells Input what a device would and compares what the following frames see, each written as a
 * short string. Several reports are often made before a single frame, since spreading them over
 * frames is the main thing under test.
 */
#include "engine/touch/Input.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/ui/Screen.h"

namespace {

struct InputTest : testing::Test {
  SteppedTime time;
  Clock clock{time};
  Screen screen;
  Input input;

  // What the next frame sees: finger number, phase and place of each, "0 began 10,20".
  std::string frame() {
    // In the order of Touch::Phase, whose number picks the word.
    constexpr const char* phases[] = {"began", "moved", "still", "ended", "cancelled"};
    time.now += 0.1;
    clock.beginFrame();
    input.beginFrame();
    std::string seen;
    for (const Touch& touch : input.touches()) {
      if (!seen.empty()) seen += ", ";
      seen += std::to_string(touch.finger) + " " + phases[static_cast<int>(touch.phase)] + " " +
              std::to_string(static_cast<int>(touch.position.x));
    }
    return seen;
  }
};

TEST_F(InputTest, EachFingerDoesOneThingAFrame) {
  input.fingerDown(7, {10, 0});
  input.fingerMoved(7, {20, 0});
  input.fingerMoved(7, {50, 0});
  input.fingerUp(7, {50, 0});
  input.fingerDown(7, {90, 0});  // a quick second tap
  input.fingerUp(7, {90, 0});
  EXPECT_EQ(frame(), "0 began 10");
  EXPECT_TRUE(input.touchBegan());
  // Both moves merge into one from 10 to 50. The up waits behind them, and with it the whole
  // second tap.
  EXPECT_EQ(frame(), "0 moved 50");
  EXPECT_EQ(input.touches()[0].movement, (Vec2{40, 0}));
  EXPECT_FLOAT_EQ(input.touches()[0].timePassed, 0.1f);
  EXPECT_EQ(frame(), "0 ended 50");
  EXPECT_FALSE(input.touchHeld());
  EXPECT_EQ(frame(), "0 began 90");
  EXPECT_EQ(frame(), "0 ended 90");
  EXPECT_EQ(frame(), "");
}

TEST_F(InputTest, FingersGetTheLowestFreeNumber) {
  input.multiTouch = true;
  input.fingerDown(100, {1, 0});
  input.fingerDown(200, {2, 0});
  EXPECT_EQ(frame(), "0 began 1, 1 began 2");
  input.fingerUp(100, {1, 0});
  input.fingerDown(300, {3, 0});
  EXPECT_EQ(frame(), "0 ended 1, 1 still 2");
  // Finger 300 had to wait while number 0 was still shown as ended; now it takes that number and
  // stands before 1.
  EXPECT_EQ(frame(), "0 began 3, 1 still 2");
  input.multiTouch = false;
  EXPECT_EQ(frame(), "0 still 3, 1 cancelled 2");
}

TEST_F(InputTest, WithoutMultiTouchOnlyTheFirstFingerIsSeen) {
  input.fingerDown(1, {1, 0});
  input.fingerDown(2, {2, 0});
  EXPECT_EQ(frame(), "0 began 1");
  input.fingerUp(1, {1, 0});
  // This finger came down while the first was held and was dropped, so its move brings nothing,
  // even after the first has left.
  input.fingerMoved(2, {5, 0});
  EXPECT_EQ(frame(), "0 ended 1");
  EXPECT_EQ(frame(), "");
  input.fingerUp(2, {5, 0});
  input.fingerDown(2, {6, 0});
  EXPECT_EQ(frame(), "0 began 6");
}

TEST_F(InputTest, APauseCancelsFingers) {
  input.fingerDown(1, {1, 0});
  frame();
  input.fingerMoved(1, {2, 0});
  input.paused();
  input.fingerMoved(1, {3, 0});
  input.fingerUp(1, {3, 0});
  // The place is still 1: the pause threw away the queued move to 2, and what came after it met a
  // cancelled touch.
  EXPECT_EQ(frame(), "0 cancelled 1");
  EXPECT_EQ(frame(), "");
}

TEST_F(InputTest, AMirroredFingerPinches) {
  input.multiTouch = true;
  input.fingerDown(1, {400, 0});
  EXPECT_EQ(frame(), "0 began 400");
  input.mirrorFinger(true);
  // The screen is 960 wide here, so 400 is mirrored to 560, and 300 to 660 below.
  EXPECT_EQ(frame(), "0 still 400, 1 began 560");
  input.fingerMoved(1, {300, 0});
  EXPECT_EQ(frame(), "0 moved 300, 1 moved 660");
  input.mirrorFinger(false);
  EXPECT_EQ(frame(), "0 still 300, 1 ended 660");
}

TEST_F(InputTest, EscapeThatEndsACompositionIsNotTheBackKey) {
  input.keyDown("Escape");
  input.releaseBack();
  frame();
  EXPECT_TRUE(input.backReleased());
  frame();
  EXPECT_FALSE(input.backReleased());

  input.compose("かん", 2);
  frame();
  // No frame passes between this and the key, so the Escape still belongs to the composition.
  input.compose("", 0);  // the input method has seen the key first
  input.keyDown("Escape");
  frame();
  input.releaseBack();
  frame();
  EXPECT_FALSE(input.backReleased());
  // The release before used up the mark that Escape had left, so this one counts.
  input.releaseBack();
  frame();
  EXPECT_TRUE(input.backReleased());
}

}  // namespace
