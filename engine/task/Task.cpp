/*
 * Runs coroutines over many frames and settles when each is resumed, ended and freed.
 * TaskScope::begin() wraps a coroutine in a counted TaskRun, links it into its scope and takes the
 * first step at once. When it suspends, it is listed in Tasks or with the run it waits for, and
 * goes on from there. Ending and cancelling both pass through TaskRun::end(), which destroys the
 * frame and wakes the waiters.
 */
#include "engine/task/Task.h"

#include <string>

#include "engine/base/Log.h"

// Its scope, each Running, each entry in a list of Tasks and each place among another's waiters
// hold one count; the last to let go deletes it.
struct TaskRun {
  enum class State { Going, Ended, Cancelled };

  std::coroutine_handle<TaskPromise<void>> frame;
  std::coroutine_handle<> leaf;  // where it goes on
  State state = State::Going;
  bool isAlone = false;
  // While this is set, code in the frame is running and the frame must not be destroyed, so
  // cancel() only marks the run.
  bool stepping = false;
  int holders = 0;

  TaskScope* scope = nullptr;
  TaskRun* previous = nullptr;
  TaskRun* next = nullptr;

  std::vector<TaskRun*> waiters;  // each is held

  void hold() { ++holders; }
  // Not inlined: the compiler would take one count's end for another's and warn.
  [[gnu::noinline]] void release() {
    if (--holders == 0) delete this;
  }

  void enter(TaskScope& owner) {
    scope = &owner;
    next = owner.first_;
    if (next) next->previous = this;
    owner.first_ = this;
    hold();
  }

  // May drop the last count, so callers that go on using the run hold it themselves.
  void leave() {
    if (!scope) return;
    (previous ? previous->next : scope->first_) = next;
    if (next) next->previous = previous;
    scope = nullptr;
    previous = next = nullptr;
    release();
  }

  // Resumes the innermost coroutine; as that ends, control passes to its caller within the same
  // resume. The count held here keeps the run alive past end().
  void step() {
    hold();
    stepping = true;
    leaf.resume();
    stepping = false;
    if (state == State::Cancelled || frame.done()) end();
    release();
  }

  // The condition lives in the task's frame and may end the task's owner.
  bool ask(Wait& wait) {
    stepping = true;
    bool ready = false;
    try {
      ready = wait.ready();
    } catch (...) {
      reportException("condition of a task");
      // A condition that throws cancels its task, since there is no result to go on with.
      state = State::Cancelled;
    }
    stepping = false;
    if (state == State::Cancelled) end();
    return ready;
  }

  void cancel() {
    if (state != State::Going) return;
    state = State::Cancelled;
    if (!stepping) end();
  }

  // The frame goes first, so that what it held open is closed before anybody hears of the end.
  void end() {
    hold();
    leave();
    if (state == State::Going) state = State::Ended;
    // The error lives in the promise, so it is reported before the frame is destroyed.
    report();
    std::exchange(frame, nullptr).destroy();
    for (TaskRun* waiter : std::exchange(waiters, {})) {
      if (waiter->state != State::Going) {
      } else if (state == State::Ended) {
        waiter->step();
      } else {
        // After a cancellation the waiter goes on in a later frame, so none of its code runs
        // inside the cancel() call.
        Tasks::get().wait(*waiter, waiter->leaf, nullptr);
      }
      waiter->release();
    }
    release();
  }

  void report() {
    if (!frame.promise().error) return;
    try {
      std::rethrow_exception(frame.promise().error);
    } catch (...) {
      reportException(std::string("task ") + frame.promise().where.function_name());
    }
  }
};

bool isCancelled(const TaskRun& run) { return run.state == TaskRun::State::Cancelled; }

Running::Running(TaskRun* run) : run_(run) { run_->hold(); }
Running::Running(const Running& other) : run_(other.run_) {
  if (run_) run_->hold();
}
Running::~Running() {
  if (run_) run_->release();
}
bool Running::finished() const { return !run_ || run_->state != TaskRun::State::Going; }
bool Running::cancelled() const { return run_ && run_->state == TaskRun::State::Cancelled; }
void Running::cancel() {
  if (run_) run_->cancel();
}
// An empty or finished Running is ready at once and never gets here, so run_ is set.
void Running::waitedForBy(TaskRun& run, std::coroutine_handle<> leaf) const {
  run.leaf = leaf;
  run.hold();
  run_->waiters.push_back(&run);
}

Running TaskScope::run(Task<> task) { return begin(std::move(task), false); }

// If another is still going, the task is dropped without having started.
void TaskScope::runAlone(Task<> task) {
  if (!isBusy()) begin(std::move(task), true);
}

bool TaskScope::isBusy() const {
  for (const TaskRun* run = first_; run; run = run->next)
    if (run->isAlone && run->state == TaskRun::State::Going) return true;
  return false;
}

Running TaskScope::begin(Task<> task, bool isAlone) {
  auto frame = task.release();
  if (!frame) return {};
  auto* run = new TaskRun{.frame = frame, .leaf = frame, .isAlone = isAlone};
  Running running(run);
  // Set before the first step, because awaiting reads the run from the promise.
  frame.promise().run = run;
  run->enter(*this);
  // This step may finish the task or even destroy this scope, so nothing after it touches a
  // member.
  run->step();
  return running;
}

void TaskScope::cancel() {
  // Starts from first_ each time, since destroying a frame can change the list. Leaving comes
  // before cancelling, so the loop gets on even if the run is in the middle of a step and ends
  // later.
  while (TaskRun* run = first_) {
    run->hold();
    run->leave();
    run->cancel();
    run->release();
  }
}

Tasks::Tasks() = default;

Tasks::~Tasks() {
  process_.cancel();
  for (List* list : {&waiting_, &atEnd_}) {
    while (!list->empty()) {
      TaskRun* run = list->back().run;
      // Taken off first, as cancelling may add entries to the lists.
      list->pop_back();
      run->cancel();
      run->release();
    }
  }
}

void Tasks::add(List& list, TaskRun& run, std::coroutine_handle<> leaf, Wait* wait) {
  // A run cancelled during its own step isn't listed; step() ends it as soon as it suspends.
  if (run.state != TaskRun::State::Going) return;
  run.leaf = leaf;
  run.hold();
  list.push_back({&run, wait, Clock::get().frameCount()});
}

void Tasks::wait(TaskRun& run, std::coroutine_handle<> leaf, Wait* wait) { add(waiting_, run, leaf, wait); }

void Tasks::waitForEndOfFrame(TaskRun& run, std::coroutine_handle<> leaf) { add(atEnd_, run, leaf, nullptr); }

void Tasks::step() {
  const int frame = Clock::get().frameCount();
  // Tasks that begin to wait during this pass land in the emptied waiting_ and aren't reached by
  // the loop.
  batch_.swap(waiting_);
  for (const Waiting& one : batch_) {
    TaskRun& run = *one.run;
    if (run.state == TaskRun::State::Going) {
      // A wait begun in frame 7 is kept by a step in frame 7 and first asked in frame 8.
      const bool ready = one.frame != frame && (!one.wait || run.ask(*one.wait));
      if (!ready && run.state == TaskRun::State::Going) {
        // The entry takes its count along, so release() is skipped.
        waiting_.push_back(one);
        continue;
      }
      // The condition may have cancelled its own run, hence the second look at the state.
      if (ready && run.state == TaskRun::State::Going) run.step();
    }
    run.release();
  }
  batch_.clear();
}

void Tasks::endOfFrame() {
  // A task that waits for the end of the frame again from here goes on at the next call, not in
  // this loop.
  endBatch_.swap(atEnd_);
  for (const Waiting& one : endBatch_) {
    if (one.run->state == TaskRun::State::Going) one.run->step();
    one.run->release();
  }
  endBatch_.clear();
}
