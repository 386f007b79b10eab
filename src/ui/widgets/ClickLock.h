#pragma once
#include "app/ClassWide.h"
#include "engine/base/Clock.h"

// Keeps two taps from opening two things: `if (!ClickLock::lockClick()) return;`. It ends by itself.
class ClickLock {
 public:
  static bool lockClick() {
    const int now = Clock::get().frameCount();
    if (now < freeFrom_) return false;
    freeFrom_ = now + 15;
    return true;
  }

 private:
  static inline int& freeFrom_ = ClassWide::ofGame(0);
};
