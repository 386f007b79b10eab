#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace {

double unixNow() {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// A frame that took longer (a stopped process, a slow load) doesn't make everything jump.
constexpr double longestFrame = 1.0 / 3;

}  // namespace

// Counts the time that the machine sleeps, since the server's clock goes on meanwhile.
double SystemTime::seconds() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

DateTime SystemTime::universalTime() { return DateTime::fromUnix(unixNow()); }

DateTime SystemTime::localTime() {
  const double now = unixNow();
  const std::time_t whole = static_cast<std::time_t>(now);
  std::tm local{};
  localtime_r(&whole, &local);
  return DateTime::fromUnix(now + static_cast<double>(local.tm_gmtoff));
}

Clock::Clock(TimeSource& source) : source_(source), start_(source.seconds()), last_(start_) {}

void Clock::beginFrame() {
  const double now = source_.seconds();
  frame_ = std::clamp(now - last_, 0.0, longestFrame);
  last_ = now;
  game_ += frame_ * scale_;
  ++count_;
}
