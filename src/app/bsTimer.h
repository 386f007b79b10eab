#pragma once
#include "app/bsCoroutine.h"
#include "engine/base/DateTime.h"
#include "engine/base/Ref.h"

// Counts down to a time on the device's clock, in steps of a frame, and ends with its owner.
//
//   timer_.onTimerEnd = [this](bsTimer&) { turnThePage(); };
//   timer_.Start(3);
class bsTimer : public Living {
 public:
  using OnTimerEnd = std::function<void(bsTimer&)>;
  using OnUpdate = std::function<void(bsTimer&)>;

  ~bsTimer() { task.Stop(); }

  // What is left, as a clock shows it; 0 when the time has come.
  int remainSeconds = 0, remainMinutes = 0, remainHours = 0, remainDays = 0;
  DateTime targetTime;
  OnTimerEnd onTimerEnd;        // once; before `Start` returns if the time has come already
  OnUpdate onUpdate;            // at every step
  bsCoroutine::AsyncTask task;  // whoever starts a timer that still runs stops this first

  static DateTime Now();
  void Start(DateTime target);
  void Start(float seconds) { Start(Now(), seconds); }
  void Start(DateTime from, float seconds) { Start(from + TimeSpan::seconds(seconds)); }
  void TimerEnd();

 private:
  Task<> Update();
  bool step();
};
