/*
 * Checks that jobs are made on other threads, once each, in order and not at all when dropped, and
 * that without Workers they are made by whoever takes them. Latches hold a thread where a test
 * needs a job to be unfinished, so the outcome does not hang on timing.
 */
#include "engine/base/Workers.h"

#include <gtest/gtest.h>

#include <latch>
#include <thread>
#include <vector>

namespace {

TEST(Workers, MakeWhatWasBegunBesideTheOneWhoAsked) {
  const Workers workers(3);
  std::latch gate(1);
  const Job<std::thread::id> job([&] {
    gate.wait();
    return std::this_thread::get_id();
  });
  const int last = Workers::lastBegun();
  // The job stands at the gate, so it cannot be ready yet.
  EXPECT_FALSE(job.isReady());
  EXPECT_FALSE(Workers::isOver(last));
  gate.count_down();
  while (!Workers::isOver(last)) std::this_thread::yield();
  EXPECT_TRUE(job.isReady());
  EXPECT_NE(job.take(), std::this_thread::get_id());
}

TEST(Workers, LoseAndDoubleNothing) {
  const Workers workers(4);
  std::atomic<int> made = 0;
  std::vector<Job<int>> jobs;
  for (int i = 0; i < 2000; ++i)
    jobs.emplace_back([&made, i] {
      ++made;
      return i;
    });
  int sum = 0;
  // What no thread has begun is made right here by take(), while the crew goes on with others.
  // Both may reach for the same job, and the count below shows that only one makes it.
  for (const auto& job : jobs) sum += job.take();  // sooner than most are made
  // 0 + 1 + … + 1999 = 1999 * 2000 / 2.
  EXPECT_EQ(sum, 1999 * 1000);
  EXPECT_EQ(made, 2000);
  EXPECT_TRUE(Workers::isOver(Workers::lastBegun()));
}

TEST(Workers, SpareTheirTimeForWhatNobodyWants) {
  const Workers workers(1);
  std::latch gate(1);
  const Job<int> first([&] { return gate.wait(), 1; });
  bool isMade = false;
  // The only thread is held by the first job or has yet to begin it, so this one is still waiting
  // when it is dropped.
  std::optional<Job<int>> dropped([&] { return isMade = true, 2; });
  const Job<int> last([] { return 3; });
  dropped.reset();
  gate.count_down();
  while (!last.isReady()) std::this_thread::yield();
  EXPECT_FALSE(isMade);
}

TEST(Workers, HandOnWhatIsThrown) {
  const Workers workers(1);
  const Job<int> job([]() -> int { throw std::runtime_error("broken"); });
  EXPECT_THROW(job.take(), std::runtime_error);
}

TEST(Workers, WithoutThemAllIsMadeWhenItIsTaken) {
  int made = 0;
  const Job<int> job([&] { return ++made; });
  // Ready though not made: nobody else will make it, so there is nothing to wait for.
  EXPECT_TRUE(job.isReady());
  EXPECT_TRUE(Workers::isOver(Workers::lastBegun()));
  EXPECT_EQ(made, 0);
  EXPECT_EQ(job.take(), 1);
}

}  // namespace
