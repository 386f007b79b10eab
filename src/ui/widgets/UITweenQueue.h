#pragma once
#include "engine/motion/TweenGroups.h"

// What is to be done when a group of tweens has ended: each time, until it is cleared.
class UITweenQueue {
 public:
  explicit UITweenQueue(TweenGroups& groups) : groups_(groups) {}

  void AddCompletion(int group, std::function<void()> action) {
    groups_.ended(group).subscribe(&groups_, std::move(action));
  }
  void ClearCompletion(int group) { groups_.ended(group).clear(); }

 private:
  TweenGroups& groups_;
};
