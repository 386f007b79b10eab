#pragma once
#include "app/bsSingleton.h"
#include "engine/task/Task.h"

// Runs tasks for those that are no scene components. They survive scene changes and the end of whoever
// started them.
class bsCoroutine : public bsSingleton<bsCoroutine> {
 public:
  class AsyncTask {
   public:
    AsyncTask() = default;
    explicit AsyncTask(Running running) : running_(std::move(running)) {}
    void Stop() { running_.cancel(); }  // its callback is not called then
    bool IsFinish() const { return running_.finished(); }

   private:
    Running running_;
  };

  template <class Routine>
  static Running StartCoroutine(Routine routine) {
    return Tasks::get().run(std::move(routine));
  }
  static void StopCoroutine(Running running) { running.cancel(); }

  // Calls back once when the routine has ended, inside this call if it never waits.
  static AsyncTask AsyncRoutine(Task<> routine, std::function<void()> callback) {
    return AsyncTask(Tasks::get().run(thenCall(std::move(routine), std::move(callback))));
  }

 private:
  static Task<> thenCall(Task<> routine, std::function<void()> callback) {
    co_await routine;
    if (callback) callback();
  }
};
