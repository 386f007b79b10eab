/*
 * Hands saves to one worker thread through a locked queue; changed_ wakes both the worker and
 * those who wait in finish().
 */
#include "app/save/SaveQueue.h"

#include "engine/base/Log.h"

SaveQueue::SaveQueue() : worker_([this] { work(); }) {}

SaveQueue::~SaveQueue() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  worker_.join();
}

void SaveQueue::add(std::function<void()> save) {
  {
    std::lock_guard lock(mutex_);
    saves_.push_back(std::move(save));
  }
  changed_.notify_all();
}

void SaveQueue::finish() {
  SaveQueue* queue = Instance();
  if (!queue) return;
  std::unique_lock lock(queue->mutex_);
  queue->changed_.wait(lock, [queue] { return queue->saves_.empty(); });
}

void SaveQueue::work() {
  std::unique_lock lock(mutex_);
  for (;;) {
    changed_.wait(lock, [this] { return ending_ || !saves_.empty(); });
    if (saves_.empty()) return;
    // The save stays at the front while it runs unlocked, so finish() waits for it too. The
    // reference holds because push_back() on a deque moves no elements.
    const auto& save = saves_.front();
    lock.unlock();
    try {
      save();
    } catch (...) {
      reportException("save");
    }
    lock.lock();
    saves_.pop_front();
    changed_.notify_all();
  }
}
