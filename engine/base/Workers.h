#pragma once
#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>

#include "engine/base/Manager.h"

// What can be made beside the game's thread: it works on what it was given, and knows nothing of the game.
class Work {
 public:
  virtual ~Work() = default;
  bool isMade() const { return state_ == Made; }
  // Makes it now, unless somebody has begun with it.
  void make();
  void finish();  // the same, and waits for whoever has

 protected:
  virtual void run() = 0;

 private:
  enum State { Waiting, Begun, Made };
  std::atomic<State> state_ = Waiting;
};

// A few threads that make such things, in the order in which they were begun. Without them all is made when
// it is taken, so that a test's frames are the same each time.
class Workers : public Manager<Workers> {
 public:
  explicit Workers(int threads = usualCount());
  ~Workers();
  static int usualCount();  // more would need more memory at once, and no view is there sooner

  static void begin(std::shared_ptr<Work> work);

  // `[last = Workers::lastBegun()] { return Workers::isOver(last); }` tells when all is made that had been
  // begun by then.
  static int lastBegun();
  static bool isOver(int last);

 private:
  struct Crew;
  std::unique_ptr<Crew> crew_;
};

// Something that is being made. If it is dropped before its turn has come nobody makes it.
//
//   const Job<Bitmap> pixels([png] { return decode(png); });
//   co_await until([&] { return pixels.isReady(); });
//   show(pixels.take());
template <class T>
class Job {
 public:
  explicit Job(std::function<T()> make) : making_(std::make_shared<Making>(std::move(make))) {
    Workers::begin(making_);
  }
  bool isMade() const { return making_->isMade(); }
  bool isReady() const { return isMade() || !Workers::exists(); }  // taking it holds nobody up
  void finish() const { making_->finish(); }
  T take() const {  // once; what its making has thrown is thrown here
    making_->finish();
    if (making_->error) std::rethrow_exception(making_->error);
    return *std::move(making_->result);
  }

 private:
  struct Making final : Work {
    explicit Making(std::function<T()> how) : work(std::move(how)) {}
    void run() override {
      try {
        result = std::exchange(work, nullptr)();
      } catch (...) {
        error = std::current_exception();
      }
    }
    std::function<T()> work;
    std::optional<T> result;
    std::exception_ptr error;
  };
  std::shared_ptr<Making> making_;
};
