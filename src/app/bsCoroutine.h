#pragma once
#include <functional>

#include "engine/task/Task.h"

// Tasks of those that are no scene components. They survive scene changes and the end of whoever started
// them.
//
//   auto flight = bsCoroutine::AsyncRoutine(fly(), [] { land(); });
//   flight.Stop();  // and it never lands
struct bsCoroutine {
  class AsyncTask {
   public:
    AsyncTask() = default;
    explicit AsyncTask(Running running) : running_(std::move(running)) {}
    void Stop() { running_.cancel(); }
    bool IsFinish() const { return running_.finished(); }

   private:
    Running running_;
  };

  template <class Routine>
  static Running StartCoroutine(Routine routine) {
    return Tasks::get().run(std::move(routine));
  }
  static void StopCoroutine(Running running) { running.cancel(); }

  // Calls back once when the routine has ended, which is inside this call if it never waits.
  static AsyncTask AsyncRoutine(Task<> routine, std::function<void()> callback) {
    return AsyncTask(StartCoroutine(thenCall(std::move(routine), std::move(callback))));
  }

 private:
  static Task<> thenCall(Task<> routine, std::function<void()> callback) {
    co_await routine;
    if (callback) callback();
  }
};
