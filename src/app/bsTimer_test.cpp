/*
 * Drives timers frame by frame on a stepped clock and checks what their handlers report. Start
 * takes the first step itself, and each call of pass gives the running timers one more.
 */
#include "app/bsTimer.h"

#include <gtest/gtest.h>

namespace {

struct Timers : testing::Test {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;

  // The time moves before the tasks do, so a timer sees the new time in this very step.
  void pass(double span) {
    time.now += span;
    clock.beginFrame();
    tasks.step();
  }
};

}  // namespace

TEST_F(Timers, ATimerShowsWhatIsLeftAndEndsOnce) {
  bsTimer timer;
  std::vector<std::string> log;
  timer.onUpdate = [&](bsTimer& one) {
    log.push_back(std::to_string(one.remainDays) + "d " + std::to_string(one.remainHours) + ":" +
                  std::to_string(one.remainMinutes) + ":" + std::to_string(one.remainSeconds));
  };
  timer.onTimerEnd = [&](bsTimer&) { log.push_back("end"); };
  // 184.9 seconds are 3 minutes and 4.9 seconds, shown as 3:4. The first entry of the log comes
  // from Start, before a frame has passed.
  timer.Start(bsTimer::Now() + TimeSpan::days(2) + TimeSpan::hours(5) + TimeSpan::seconds(184.9));
  pass(86400);
  pass(1e6);
  pass(1);
  EXPECT_EQ(log, (std::vector<std::string>{"2d 5:3:4", "1d 5:3:4", "0d 0:0:0", "end"}));

  log.clear();
  timer.Start(0.0f);
  EXPECT_EQ(log, (std::vector<std::string>{"0d 0:0:0", "end"})) << "before it returns";
}

TEST_F(Timers, AStoppedTimerSaysNothing) {
  int ends = 0;
  auto timer = std::make_unique<bsTimer>();
  timer->onTimerEnd = [&](bsTimer&) { ++ends; };
  timer->Start(1);
  timer->task.Stop();
  pass(2);
  timer->Start(1);
  timer.reset();
  pass(2);
  EXPECT_EQ(ends, 0);
}

// As a banner that turns by itself does it.
TEST_F(Timers, ItsEndMayStartTheNext) {
  std::unique_ptr<bsTimer> timer;
  int turns = 0;
  std::function<void()> start = [&] {
    // From the second turn on this destroys the timer whose handler is running. That works because
    // the timer calls a copy of its handler and doesn't touch itself afterwards.
    timer = std::make_unique<bsTimer>();
    timer->onTimerEnd = [&](bsTimer&) {
      ++turns;
      start();
    };
    timer->Start(3);
  };
  start();
  // 7 steps of 1.5 make 10.5 seconds: timers end at 3, 6 and 9, and a fourth is still running.
  for (int i = 0; i < 7; ++i) pass(1.5);
  EXPECT_EQ(turns, 3);
}
