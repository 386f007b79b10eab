#pragma once
#include <set>

#include "engine/motion/TweenGroups.h"

// What is to be done when a group of tweens has ended: each time, until it is cleared.
class UITweenQueue {
 public:
  explicit UITweenQueue(TweenGroups& groups) : groups_(groups) {}

  void AddCompletion(int group, std::function<void()> action) {
    used_.insert(group);
    groups_.ended(group).subscribe(&groups_, std::move(action));
  }
  bool IsExistCompletion(int group) { return !groups_.ended(group).empty(); }
  void ClearCompletion(int group) { groups_.ended(group).clear(); }
  void ClearCompletion() {
    for (const int group : std::exchange(used_, {})) ClearCompletion(group);
  }

 private:
  TweenGroups& groups_;
  std::set<int> used_;
};
