/*
 * Drives the clock with a source stepped by hand, so that an hour passes at once.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

TEST(Clock, GameTimeStandsStillAtScaleZeroWhileRealTimeGoesOn) {
  SteppedTime time;
  Clock clock(time);
  time.now = 0.25;
  clock.beginFrame();
  clock.setTimeScale(0);
  time.now = 0.5;
  // Both frames last 0.25 seconds, under the longest allowed, so the scale alone decides: game
  // time gains 0.25 * 1, then 0.25 * 0.
  clock.beginFrame();
  EXPECT_DOUBLE_EQ(clock.gameTime(), 0.25);
  EXPECT_FLOAT_EQ(clock.frameTime(), 0);
  EXPECT_FLOAT_EQ(clock.realFrameTime(), 0.25f);
  EXPECT_DOUBLE_EQ(clock.realTime(), 0.5);
}

TEST(Clock, ALongStopIsAShortFrame) {
  SteppedTime time;
  Clock clock(time);
  time.now = 3600;
  clock.beginFrame();
  EXPECT_LT(clock.frameTime(), 0.5f);
  EXPECT_DOUBLE_EQ(clock.realTime(), 3600);
}
