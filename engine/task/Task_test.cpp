/*
 * Checks the coroutine tasks, mostly by a shared log: a letter marks a point that a task has
 * reached, and frame() writes a bar between the step and the end of the frame. One comparison of
 * strings so shows the order of things and the frame they fell in.
 */
#include "engine/task/Task.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

namespace {

struct Fixture : testing::Test {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  std::string log;

  // The clock goes first, since waits by time are judged in the step.
  void frame(int count = 1) {
    while (count--) {
      time.now += 0.1;
      clock.beginFrame();
      tasks.step();
      log += '|';
      tasks.endOfFrame();
    }
  }
};

TEST_F(Fixture, FirstStepRunsInsideTheCallAndNestedTasksInTheSameStep) {
  auto inner = [&](int n) -> Task<int> {
    log += 'i';
    if (n > 1) co_await nextFrame();
    log += 'j';
    co_return n * 10;
  };
  tasks.run([&]() -> Task<> {
    log += 'a';
    const int first = co_await inner(1), second = co_await inner(2);
    log += std::to_string(first + second);
    co_await endOfFrame();
    log += 'e';
    co_await nextFrame();
    log += 'z';
  });
  EXPECT_EQ(log, "aiji");
  frame(2);
  EXPECT_EQ(log,
            "aijij30|e"
            "z|");
}

TEST_F(Fixture, ALoopMayAwaitAnyNumberOfTasksThatEndAtOnce) {
  constexpr int many = 100'000;
  int count = 0;
  const auto inner = [&]() -> Task<int> { co_return 1; };
  // No await here waits for a frame. If each left something on the stack, a hundred thousand could
  // use it up.
  tasks.run([&]() -> Task<> {
    while (count < many) count += co_await inner();
  });
  EXPECT_EQ(count, many);
}

TEST_F(Fixture, WaitsEndWhenTheyShould) {
  bool flag = true;
  tasks.run([&]() -> Task<> {
    co_await until([&] { return flag; });
    log += 'f';
    co_await seconds(0.25);
    log += 's';
    co_await realSeconds(0.25);
    log += 'r';
    co_await frames(2);
    log += 'n';
  });
  EXPECT_EQ(log, "f");
  clock.setTimeScale(0);
  frame(5);
  EXPECT_EQ(log, "f|||||");
  clock.setTimeScale(1);
  // Game time stood still until now, so seconds(0.25) takes three frames of 0.1, realSeconds(0.25)
  // three more and frames(2) the last two.
  frame(8);
  EXPECT_EQ(log,
            "f|||||"
            "||s|||r||n|");
}

TEST_F(Fixture, WhatRunsAloneKeepsTheNextOneFromBeginning) {
  TaskScope scope;
  const auto work = [&](char name) -> Task<> {
    log += name;
    co_await nextFrame();
  };
  scope.run(work('a'));
  EXPECT_FALSE(scope.isBusy());
  scope.runAlone(work('b'));
  // Dropped, not queued: 'c' doesn't turn up even after 'b' has ended.
  scope.runAlone(work('c'));
  EXPECT_TRUE(scope.isBusy());
  frame();
  scope.runAlone(work('d'));
  EXPECT_EQ(log, "ab|d");
}

TEST_F(Fixture, TaskMayEndItsOwner) {
  auto scope = std::make_unique<TaskScope>();
  struct Closer {
    std::string& log;
    ~Closer() { log += 'd'; }
  };
  Running running = scope->run([&]() -> Task<> {
    Closer closer{log};
    co_await nextFrame();
    // The task still runs on to its next await, so 'o' is written before the closer's 'd'.
    scope.reset();
    log += 'o';
    co_await nextFrame();
    log += '!';
  });
  tasks.run([&, running]() mutable -> Task<> {
    co_await running;
    log += running.cancelled() ? 'c' : 'e';
  });
  frame(3);
  EXPECT_EQ(log, "od|c||");
}

TEST_F(Fixture, ExceptionEndsItsTaskAlone) {
  std::string lines;
  Log::setSink([&](Log::Level, std::string_view line) { lines += line; });
  auto failing = []() -> Task<> {
    co_await nextFrame();
    throw std::runtime_error("broken");
  };
  tasks.run([&]() -> Task<> {
    try {
      co_await failing();
    } catch (const std::runtime_error&) {
      log += "caught";
    }
  });
  // Nobody catches this one: its error goes to the log, and its waiter goes on in the same frame.
  Running alone = tasks.run(failing);
  Running waiter = tasks.run([&, alone]() mutable -> Task<> {
    co_await alone;
    log += "on";
  });
  frame();
  EXPECT_EQ(log, "caughton|");
  EXPECT_TRUE(alone.finished());
  EXPECT_NE(lines.find("broken"), std::string::npos);
  Log::setSink(nullptr);
}

}  // namespace
