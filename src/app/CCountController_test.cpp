/*
 * Checks the counting against a clock that moves only when a test sets it. The fixture writes
 * callbacks and shown values into one log, so that their order is tested too. The last test works
 * on CCountUp directly and counts its ticks.
 */
#include "app/CCountController.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"

namespace {

using testing::ElementsAre;

// time stands before clock because the clock is built on it.
struct CountUp : testing::Test {
  SteppedTime time;
  Clock clock{time};
  std::vector<std::string> log;
  CCountController controller;

  // The maxima are captured by reference, which is enough because StartCount() asks for them only
  // during the call. The whole count takes 2 seconds.
  void start(std::uint64_t from, std::uint64_t amount, std::vector<std::uint64_t> maxima) {
    controller.SetRankUpCallback([this] { log.push_back("rank up"); });
    controller.SetFullChargeCallback([this] { log.push_back("full"); });
    controller.StartCount(
        amount, [&](std::uint32_t rank) { return rank < maxima.size() ? maxima[rank] : 0; }, 2, from);
  }
  // Callbacks run inside UpdateCount(), so their entries come before the value of the same step.
  void step(double span) {
    time.now += span;
    controller.UpdateCount();
    log.push_back(controller.IsFinish
                      ? "end"
                      : std::to_string(controller.NowCount) + "/" + std::to_string(controller.NowMax));
  }
};

}  // namespace

// 50 splits into 20 for the first rank and 30 for the second, one second each. Half a second in,
// 80 + 0.5 * 20 gives 90.
TEST_F(CountUp, OverflowsIntoTheNextRank) {
  start(80, 50, {100, 150});
  for (int i = 0; i < 6; ++i) step(0.5);
  EXPECT_THAT(log, ElementsAre("90/100", "full", "rank up", "100/100", "15/150", "30/150", "end", "end"));
}

// 80 + 20 just reaches 100, so a second rank follows that counts from 0 to 0 and still takes its
// second.
TEST_F(CountUp, AnExactFitGoesOnToAnEmptyRank) {
  start(80, 20, {100, 150});
  for (int i = 0; i < 4; ++i) step(1);
  EXPECT_THAT(log, ElementsAre("full", "rank up", "100/100", "0/150", "end", "end"));
}

// The 480 that no rank can hold are dropped, and the last rank gives no rank-up. Without a rank
// the first update ends the count.
TEST_F(CountUp, StopsWhereTheRanksEnd) {
  start(80, 500, {100});
  step(3);
  step(0);
  EXPECT_THAT(log, ElementsAre("full", "100/100", "end"));
  CCountController none;
  none.StartCount(
      5, [](std::uint32_t) { return 0; }, 2, 0);
  none.UpdateCount();
  EXPECT_TRUE(none.IsFinish);
}

// 300 splits into 20, 150 and 130, hence the final 130 of 200. The second skip must add nothing to
// the log.
TEST_F(CountUp, ASkipPassesEveryRank) {
  start(80, 300, {100, 150, 200});
  step(0.25);
  controller.SetFinalForm();
  controller.SetFinalForm();
  step(0);
  EXPECT_THAT(log, ElementsAre("87/100", "rank up", "rank up", "end"));
  EXPECT_EQ(controller.NowCount, 130u);
  EXPECT_EQ(controller.NowMax, 200u);
}

TEST_F(CountUp, AllCountsTogetherTickTenTimesASecond) {
  int ticks = 0;
  CCountUp::playTick = [&] { ++ticks; };
  time.now = 100;
  CCountUp first{.PeriodTime = 2, .Count = 1000}, second = first, nothing{.PeriodTime = 2, .StartCount = 5};
  for (CCountUp* count : {&first, &second, &nothing}) count->SetStartTime(1);
  EXPECT_EQ(first.GetCount(), 0u) << "not yet";
  for (int frame = 0; frame < 60; ++frame) {
    time.now = 101 + frame / 30.0;
    first.GetCount();
    second.GetCount();
    nothing.GetCount();
    first.GetCount(true);
  }
  // Frames are 1/30 second apart and a tick needs more than 0.1 second since the last, so rounding
  // decides between every third and every fourth frame: 20 or 15 ticks.
  EXPECT_GE(ticks, 14);
  EXPECT_LE(ticks, 20);
  time.now = 103.1;
  EXPECT_EQ(first.GetCount(), 1000u);
  EXPECT_TRUE(first.IsFinish);
  // It is shared by all counts and holds a reference to the local ticks, so it must not outlive
  // this test.
  CCountUp::playTick = nullptr;
}
