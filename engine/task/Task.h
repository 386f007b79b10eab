#pragma once
#include <coroutine>
#include <exception>
#include <source_location>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Manager.h"

// Work that goes on over many frames.
//
//   Task<int> countDown(int from) {
//     while (from > 0) { --from; co_await nextFrame(); }
//     co_return from;
//   }
//
// An awaited task starts in the same step, and when it ends its caller goes on in that step. To set a task
// going by itself give it to its owner: a component, a TaskScope, or `Tasks::get()` for the whole process.
// Its first step runs inside that call.
//
// What a task is given it takes by value: a reference may be gone by the time it goes on.

// One task that was set going, as its owner and those who wait for it see it. Not for direct use.
struct TaskRun;

// What a waiting task asks for, once a frame.
struct Wait {
  virtual bool ready() = 0;

 protected:
  ~Wait() = default;
};

struct TaskPromiseBase {
  TaskRun* run = nullptr;
  std::coroutine_handle<> caller;  // none for the first of a run
  std::exception_ptr error;
  std::source_location where;  // the coroutine's own: its name in the log

  explicit TaskPromiseBase(std::source_location at) : where(at) {}
  std::suspend_always initial_suspend() noexcept { return {}; }
  void unhandled_exception() noexcept { error = std::current_exception(); }

  struct Final {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) noexcept {
      auto next = self.promise().caller;
      return next ? next : std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
};

bool isCancelled(const TaskRun& run);

template <class T = void>
class [[nodiscard]] Task;

template <class T>
struct TaskPromise : TaskPromiseBase {
  std::variant<std::monostate, T> value;
  TaskPromise(std::source_location at = std::source_location::current()) : TaskPromiseBase(at) {}
  Task<T> get_return_object();
  template <class U>
  void return_value(U&& result) {
    value.template emplace<1>(std::forward<U>(result));
  }
  T take() { return std::move(std::get<1>(value)); }
};

template <>
struct TaskPromise<void> : TaskPromiseBase {
  TaskPromise(std::source_location at = std::source_location::current()) : TaskPromiseBase(at) {}
  Task<void> get_return_object();
  void return_void() {}
  void take() {}
};

template <class T>
class [[nodiscard]] Task {
 public:
  using promise_type = TaskPromise<T>;
  using Handle = std::coroutine_handle<promise_type>;

  Task() = default;
  explicit Task(Handle frame) : frame_(frame) {}
  Task(Task&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Task& operator=(Task&& other) noexcept {
    std::swap(frame_, other.frame_);
    return *this;
  }
  ~Task() {
    if (frame_) frame_.destroy();
  }

  struct Awaiter {
    Handle frame;
    bool await_ready() { return !frame || frame.done(); }
    // One that ends at once leaves nothing on the stack, so that a loop may await any number of them.
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> caller) {
      TaskRun* run = caller.promise().run;
      if (isCancelled(*run)) return true;  // its owner is gone: it ends here
      frame.promise().run = run;
      frame.resume();
      if (frame.done()) return false;
      frame.promise().caller = caller;
      return true;
    }
    T await_resume() {
      if (!frame) {
        if constexpr (std::is_void_v<T>)
          return;
        else
          throw std::logic_error("an empty task has no result");
      }
      if (frame.promise().error) std::rethrow_exception(std::exchange(frame.promise().error, nullptr));
      return frame.promise().take();
    }
  };
  Awaiter operator co_await() { return {frame_}; }

  Handle release() { return std::exchange(frame_, nullptr); }

 private:
  Handle frame_;
};

template <class T>
Task<T> TaskPromise<T>::get_return_object() {
  return Task<T>(std::coroutine_handle<TaskPromise<T>>::from_promise(*this));
}
inline Task<void> TaskPromise<void>::get_return_object() {
  return Task<void>(std::coroutine_handle<TaskPromise<void>>::from_promise(*this));
}

// A task that was set going. Others may keep it, ask it, stop it, or wait for it: `co_await running;`
class Running {
 public:
  Running() = default;
  explicit Running(TaskRun* run);
  Running(const Running& other);
  Running& operator=(Running other) noexcept {
    std::swap(run_, other.run_);
    return *this;
  }
  ~Running();

  bool finished() const;  // came to its end, was cancelled, or never was
  bool cancelled() const;
  void cancel();

  bool await_ready() const { return finished(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> caller) const {
    waitedForBy(*caller.promise().run, caller);
  }
  void await_resume() const {}

 private:
  void waitedForBy(TaskRun& run, std::coroutine_handle<> leaf) const;
  TaskRun* run_ = nullptr;
};

// An owner of tasks, cancelled as a whole: at its end at the latest. A task may bring about the end of its
// own owner; it then ends at its next await.
class TaskScope {
 public:
  TaskScope() = default;
  TaskScope(const TaskScope&) = delete;
  TaskScope& operator=(const TaskScope&) = delete;
  ~TaskScope() { cancel(); }

  Running run(Task<> task);
  // The closure is kept until its task has ended.
  template <class F>
  requires std::is_invocable_r_v<Task<>, F&> Running run(F closure) {
    return run(keeping(std::move(closure)));
  }
  // Only if no other that was run alone still goes on.
  void runAlone(Task<> task);
  bool isBusy() const;  // with one that was run alone
  void cancel();
  bool empty() const { return first_ == nullptr; }

 private:
  friend struct TaskRun;
  Running begin(Task<> task, bool isAlone);
  template <class F>
  static Task<> keeping(F closure) {
    co_await closure();
  }
  TaskRun* first_ = nullptr;
};

// Steps all tasks. Tasks that nothing narrower owns are run here and live as long as the process.
class Tasks : public Manager<Tasks> {
 public:
  Tasks();
  ~Tasks();

  template <class Work>
  Running run(Work work) {
    return process_.run(std::move(work));
  }

  void step();                          // once a frame
  void endOfFrame();                    // after drawing
  void cancel() { process_.cancel(); }  // at the end, while all that they use still stands

  void wait(TaskRun& run, std::coroutine_handle<> leaf, Wait* wait);
  void waitForEndOfFrame(TaskRun& run, std::coroutine_handle<> leaf);

 private:
  struct Waiting {
    TaskRun* run;
    Wait* wait;  // nothing: just the next frame
    int frame;   // in which it began to wait
  };
  using List = std::vector<Waiting>;
  void add(List& list, TaskRun& run, std::coroutine_handle<> leaf, Wait* wait);

  List waiting_, batch_, atEnd_, endBatch_;
  TaskScope process_;
};

struct NextFrame {
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> self) {
    Tasks::get().wait(*self.promise().run, self, nullptr);
  }
  void await_resume() const {}
};
inline NextFrame nextFrame() { return {}; }

struct EndOfFrame {
  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> self) {
    Tasks::get().waitForEndOfFrame(*self.promise().run, self);
  }
  void await_resume() const {}
};
// After this frame has been drawn.
inline EndOfFrame endOfFrame() { return {}; }

template <class Condition>
struct Until final : Wait {
  Condition condition;
  explicit Until(Condition c) : condition(std::move(c)) {}
  bool ready() override { return condition(); }
  bool await_ready() { return condition(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> self) {
    Tasks::get().wait(*self.promise().run, self, this);
  }
  void await_resume() const {}
};
// Asked at once, then each frame.
template <class Condition>
Until<Condition> until(Condition condition) {
  return Until<Condition>(std::move(condition));
}

// Game time: stands still while the game is frozen.
inline auto seconds(double span) {
  return until([end = Clock::get().gameTime() + span] { return Clock::get().gameTime() >= end; });
}
inline auto realSeconds(double span) {
  return until([end = Clock::get().realTime() + span] { return Clock::get().realTime() >= end; });
}
inline auto frames(int count) {
  return until([end = Clock::get().frameCount() + count] { return Clock::get().frameCount() >= end; });
}
