#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Manager.h"

// Where time comes from. A test brings its own, so that minutes of play pass in a second.
struct TimeSource {
  virtual ~TimeSource() = default;
  virtual double seconds() = 0;      // since some start, never back
  virtual DateTime localTime() = 0;  // the device's wall clock
  virtual DateTime universalTime() = 0;
};

struct SystemTime : TimeSource {
  double seconds() override;
  DateTime localTime() override;
  DateTime universalTime() override;
};

// Stands still until somebody moves it on.
struct SteppedTime : TimeSource {
  double now = 0;
  DateTime start = DateTime::of(2026, 1, 1, 12);
  double seconds() override { return now; }
  DateTime localTime() override { return start + TimeSpan::seconds(now); }
  DateTime universalTime() override { return localTime() - TimeSpan::hours(9); }
};

// All the clocks of the program. Game and frame time are those of the frame that runs; they stand still at a
// scale of 0. Real time goes on always.
class Clock : public Manager<Clock> {
 public:
  explicit Clock(TimeSource& source);

  void beginFrame();  // called by the frame loop

  double gameTime() const { return game_; }
  float frameTime() const { return static_cast<float>(frame_ * scale_); }
  float realFrameTime() const { return static_cast<float>(frame_); }
  double realTime() const { return source_.seconds() - start_; }
  DateTime localTime() const { return source_.localTime(); }
  DateTime universalTime() const { return source_.universalTime(); }
  int frameCount() const { return count_; }

  float timeScale() const { return scale_; }
  void setTimeScale(float scale) { scale_ = scale; }

 private:
  TimeSource& source_;
  double start_, last_;
  double game_ = 0, frame_ = 0;
  float scale_ = 1;
  int count_ = 0;
};
