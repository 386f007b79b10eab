#pragma once
#include "engine/task/Task.h"

// When to ask the server again for what changes by itself: at first at once, then a quarter of an hour after
// each reply, or a minute after a failure. All in real time.
//
//   co_await until([&] { return schedule.IsDue(); });
//   if (co_await schedule.Fetch(netSeqNewsList::Ask())) refill();
class TimedFetch {
 public:
  static constexpr double successRetryInterval = 900, failureRetryInterval = 60;

  bool IsDue() const { return SecondsLeft() < 0; }
  double SecondsLeft() const { return UpdateTime - Clock::get().realTime(); }
  void MakeDue() { UpdateTime = -1; }

  // Whether it has succeeded, by what `ask` gives. The schedule has to outlive this task.
  template <class Outcome>
  Task<bool> Fetch(Task<Outcome> ask) {
    dueIn(successRetryInterval);
    const bool succeeded(co_await ask);
    dueIn(succeeded ? successRetryInterval : failureRetryInterval);
    co_return succeeded;
  }

 private:
  void dueIn(double seconds) { UpdateTime = Clock::get().realTime() + seconds; }

  double UpdateTime = -1;
};
