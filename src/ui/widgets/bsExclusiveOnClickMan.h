#pragma once
#include "app/ClassWide.h"
#include "engine/base/Clock.h"

// Keeps taps apart: those that come too soon after the last one are not taken.
class bsExclusiveOnClickMan {
 public:
  static inline float& OnClickExclusiveTime = ClassWide::ofGame(0.0f);  // seconds of real time

  // Whoever asks takes the tap.
  static bool CanOnClick() {
    const double now = Clock::get().realTime(), since = now - last_;
    if (since >= 0 && since < OnClickExclusiveTime) return false;  // the clock may have begun anew
    last_ = now;
    return true;
  }
  static void Reset() { last_ = never; }  // the next tap is taken whenever it comes

 private:
  static constexpr double never = -1e9;
  static inline double& last_ = ClassWide::ofGame(never);
};
