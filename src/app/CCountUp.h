#pragma once
#include <cstdint>
#include <functional>

#include "app/ClassWide.h"

// Counts a shown number up from a start value, in real time, with a ticking sound.
struct CCountUp {
  double StartTime = 0;  // real time; it counts from then on
  float PeriodTime = 0;  // in seconds
  std::uint64_t StartCount = 0;
  std::uint64_t Count = 0;  // what is added
  bool IsFinish = false;

  void SetStartTime(float delay);
  std::uint64_t GetCount(bool noSe = false);  // the value to show now
  std::uint64_t GetCountAll() const { return StartCount + Count; }

  // Plays the tick; the sound system gives it at start. All counts together tick at most ten times a second.
  static inline std::function<void()> playTick;

 private:
  static inline double& nextTick = ClassWide::ofGame(0.0);
};
