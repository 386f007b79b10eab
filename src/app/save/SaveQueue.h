#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "app/bsSingleton.h"

// Saves on a thread of its own, one after the other in the order in which they came. The game doesn't wait
// for the disk, and nothing older is ever written over something newer. At its end it first finishes what it
// has.
class SaveQueue : public bsSingleton<SaveQueue> {
 public:
  SaveQueue();
  ~SaveQueue();
  void add(std::function<void()> save);
  // Returns when everything that was added has been saved.
  static void finish();

 private:
  void work();

  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> saves_;  // the first is under way
  bool ending_ = false;
  std::thread worker_;
};
