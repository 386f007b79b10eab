/*
 * Works the shown value out from the clock at each call, so skipped frames lose nothing.
 */
#include "app/CCountUp.h"

#include "engine/base/Clock.h"

void CCountUp::SetStartTime(float delay) { StartTime = Clock::get().realTime() + delay; }

std::uint64_t CCountUp::GetCount(bool noSe) {
  const double now = Clock::get().realTime();
  if (now < StartTime) return StartCount;
  // Comes before the division, so a PeriodTime of 0 ends at once and never divides.
  if (now >= StartTime + PeriodTime) {
    IsFinish = true;
    return GetCountAll();
  }
  const double part = (now - StartTime) / PeriodTime;
  const std::uint64_t value = StartCount + static_cast<std::uint64_t>(part * static_cast<double>(Count));
  // nextTick is shared by all counts.
  if (!noSe && Count != 0 && value != 0 && nextTick < now && playTick) {
    nextTick = now + 0.1;
    playTick();
  }
  return value;
}
