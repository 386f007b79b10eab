/*
 * Checks the bounds of Random's draws and that equal seeds repeat them; fixed seeds make each run
 * the same.
 */
#include "engine/base/Random.h"

#include <gmock/gmock.h>

#include <limits>
#include <set>

TEST(Random, DrawsEveryNumberOfARangeAndNoOther) {
  // This range holds 2^32 numbers, more than an int can count, so it tests the 64-bit arithmetic
  // in between.
  constexpr int least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  Random random(7);
  std::set<int> drawn;
  bool low = false, high = false;
  for (int i = 0; i < 1000; ++i) {
    drawn.insert(random.between(-1, 2));
    const int any = random.between(least, most);
    // Each test covers about a quarter of the range, which a thousand draws practically can't
    // miss.
    low |= any < least / 2;
    high |= any > most / 2;
    const float unit = random.unit();
    ASSERT_TRUE(unit >= 0 && unit < 1);
  }
  EXPECT_THAT(drawn, testing::ElementsAre(-1, 0, 1, 2));
  EXPECT_TRUE(low && high);
  EXPECT_EQ(random.below(0), 0);
  EXPECT_EQ(random.between(5, 3), 5);
}

TEST(Random, TheSameSeedGivesTheSameGame) {
  Random one(42), other(42);
  for (int i = 0; i < 10; ++i) EXPECT_EQ(one.below(1'000'000), other.below(1'000'000));
}
