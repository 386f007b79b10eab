/*
 * Checks that the server's time goes on by elapsed seconds: 90 of them turn 10:00:00 into
 * 10:01:30, though the device's date has jumped to 2030.
 */
#include "app/bsServerTime.h"

#include <gtest/gtest.h>

TEST(bsServerTime, GoesOnFromTheLastReply) {
  SteppedTime time;
  Clock clock{time};
  bsServerTime server;
  EXPECT_EQ(server.GetDataTimeNow(), time.localTime()) << "before any reply";
  server.SetServerTime(DateTime::of(2026, 5, 1, 10));
  time.now += 90;
  time.start = DateTime::of(2030, 1, 1);  // somebody sets the device's clock
  EXPECT_EQ(server.GetDataTimeNow(), DateTime::of(2026, 5, 1, 10, 1, 30));
}
