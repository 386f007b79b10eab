/*
 * Checks that values and sums which leave the 32-bit range stop at its ends, while ordinary sums
 * stay exact.
 */
#include "entities/BasicStatus.h"

#include <gtest/gtest.h>

TEST(BasicStatus, SumsStopAtTheEndsOfTheirRange) {
  BasicStatus status{.HP = INT32_MAX - 1, .MOP = INT32_MIN + 1, .Power = 3};
  status += {.HP = 5, .MOP = -5, .Power = 4};
  EXPECT_EQ(status, (BasicStatus{.HP = INT32_MAX, .MOP = INT32_MIN, .Power = 7}));
  QelStatus qel{.Special = INT32_MAX};
  qel += qel;
  EXPECT_EQ(qel.Special, INT32_MAX);
  EXPECT_EQ(clamped(UINT32_MAX), INT32_MAX);
}
