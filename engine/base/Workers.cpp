/*
 * Hands work to a crew of threads through a queue under one mutex. begin() numbers each work and
 * puts it into two lists: waiting, from which the threads take it, and begun, which tells how far
 * all is over. Both hold weak pointers, so work that its owner drops is skipped and counts as
 * over.
 */
#include "engine/base/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Underway.h"

void Work::make() {
  State expected = Waiting;
  // Only one caller gets from Waiting to Begun, so run() happens once. Any other returns at once,
  // even if the work is still being made.
  if (!state_.compare_exchange_strong(expected, Begun)) return;
  run();
  state_ = Made;
  state_.notify_all();
}

void Work::finish() {
  make();
  // After make() the state is Begun or Made, so this sleeps only while another thread is at it.
  state_.wait(Begun);
}

struct Workers::Crew {
  std::mutex mutex;
  std::condition_variable_any hasWork;
  std::deque<std::weak_ptr<Work>> waiting, begun;  // the latter until they are over
  int last = 0;                                    // the number of the newest that was begun
  std::condition_variable_any hasMade;
  // A test's frames wait for all of it, asleep.
  const Token underway = Underway::note([this] { return waitForAll(); }, Underway::Lasting);
  std::vector<std::jthread> threads;  // they end before all else here

  // Stops at the first work that is not over, so what stays in begun always has consecutive
  // numbers up to last.
  void forgetOver() {
    const auto isOver = [](const std::weak_ptr<Work>& one) {
      const auto work = one.lock();
      return !work || work->isMade();
    };
    while (!begun.empty() && isOver(begun.front())) begun.pop_front();
  }

  bool waitForAll() {
    std::unique_lock lock(mutex);
    hasMade.wait(lock, [this] {
      forgetOver();
      return begun.empty();
    });
    return true;
  }

  void work(const std::stop_token& stop) {
    std::unique_lock lock(mutex);
    // When a stop is asked for, this still returns true while something is waiting, so the queue
    // is emptied before the thread ends.
    while (hasWork.wait(lock, stop, [this] { return !waiting.empty(); })) {
      std::shared_ptr<Work> next = waiting.front().lock();
      waiting.pop_front();
      lock.unlock();
      if (next) next->make();
      // If this was the last reference the work is destroyed here, outside the lock.
      next.reset();
      lock.lock();
      hasMade.notify_all();
    }
  }
};

Workers::Workers(int threads) : crew_(std::make_unique<Crew>()) {
  while (std::ssize(crew_->threads) < threads)
    crew_->threads.emplace_back([&crew = *crew_](const std::stop_token& stop) { crew.work(stop); });
}

Workers::~Workers() = default;

int Workers::usualCount() {
  // One thread fewer than the hardware has, but 1 or 2: 8 give 2, and an unknown number, reported
  // as 0, gives 1.
  return std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, 2);
}

void Workers::begin(std::shared_ptr<Work> work) {
  if (!exists()) return;
  Crew& crew = *get().crew_;
  const std::lock_guard lock(crew.mutex);
  crew.forgetOver();
  ++crew.last;
  crew.waiting.push_back(work);
  crew.begun.push_back(work);
  crew.hasWork.notify_one();
}

int Workers::lastBegun() {
  if (!exists()) return 0;
  const std::lock_guard lock(get().crew_->mutex);
  return get().crew_->last;
}

bool Workers::isOver(int last) {
  if (!exists()) return true;
  Crew& crew = *get().crew_;
  const std::lock_guard lock(crew.mutex);
  crew.forgetOver();
  // With last = 5 and two works left in begun, those are 4 and 5, so all up to 3 are over.
  return crew.last - std::ssize(crew.begun) >= last;
}
