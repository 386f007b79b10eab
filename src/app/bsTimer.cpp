#include "app/bsTimer.h"

namespace {

// Takes a copy of the handler, which may replace the timer.
void tell(std::function<void(bsTimer&)> handler, bsTimer& timer) {
  if (handler) handler(timer);
}

}  // namespace

DateTime bsTimer::Now() { return Clock::get().localTime(); }

void bsTimer::Start(DateTime target) {
  targetTime = target;
  const Ref<bsTimer> self(this);
  auto started = bsCoroutine::AsyncRoutine(Update(), [self] {
    if (self) self->TimerEnd();
  });
  // One that ended at once may have started the next.
  if (self && !started.IsFinish()) task = std::move(started);
}

void bsTimer::TimerEnd() { tell(onTimerEnd, *this); }

Task<> bsTimer::Update() {
  const Ref<bsTimer> self(this);
  while (self && self->step()) co_await nextFrame();
}

// False when the time has come.
bool bsTimer::step() {
  const TimeSpan remaining = std::max(targetTime - Now(), TimeSpan{});
  remainSeconds = remaining.secondPart();
  remainMinutes = remaining.minutePart();
  remainHours = remaining.hourPart();
  remainDays = remaining.dayPart();

  const Ref<bsTimer> self(this);
  tell(onUpdate, *this);
  return self && targetTime > Now();
}
