/*
 * Advances the motions under way and closes the gaps in their list as it goes; `go` appends to
 * that list, and one that rests drops out at the next run.
 */
#include "engine/motion/Motion.h"

#include "engine/motion/Tweens.h"

void MotionList::run() {
  ++runs_;
  advanced_ = 0;
  const std::size_t count = motions_.size();  // what begins meanwhile waits for the next run
  std::size_t kept = 0;
  for (std::size_t i = 0; i < count; ++i) {
    Motion* motion = motions_[i].get();
    // The number of the run tells a second entry of the same motion, which is dropped.
    if (!motion || !motion->going_ || motion->run_ == runs_) continue;
    motion->run_ = runs_;
    ++advanced_;
    if (motion->advance()) motions_[kept++] = motion;
  }
  motions_.erase(motions_.begin() + static_cast<std::ptrdiff_t>(kept),
                 motions_.begin() + static_cast<std::ptrdiff_t>(count));
}

void Motion::go() {
  if (going_) return;
  going_ = true;
  since_ = Clock::get().frameCount();
  list().motions_.emplace_back(*this);
}

void Motion::enabled() {
  // A hidden motion may have left the list while still going; cleared first, or `go` would return
  // without listing it.
  if (std::exchange(going_, false)) go();
}

float Motion::timePassed(bool gameTime) const {
  const Clock& clock = Clock::get();
  if (since_ == clock.frameCount()) return 0;
  return gameTime ? clock.frameTime() : clock.realFrameTime();
}

MotionList& Motion::list() const { return Tweens::get().moving; }
