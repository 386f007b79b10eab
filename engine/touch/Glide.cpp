/*
 * Runs one change at a time as a task of its owner; show_ is both the callback and the sign that a
 * change is going.
 */
#include "engine/touch/Glide.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

void Glide::start(Component& owner, float seconds, std::function<void(float)> show) {
  stop();
  show_ = std::move(show);
  if (seconds <= 0 || !owner.object()->isActiveInTree()) return finish();
  running_ = owner.run([this, seconds, since = Clock::get().realTime()]() -> Task<> {
    while (show_) {
      co_await nextFrame();
      const auto factor = static_cast<float>((Clock::get().realTime() - since) / seconds);
      if (factor >= 1) co_return finish();
      show_(factor);
    }
  });
}

void Glide::finish() {
  running_.cancel();
  // Emptied before the last call, so that going() is already false in it.
  if (auto show = std::exchange(show_, nullptr)) show(1);
}

void Glide::stop() {
  running_.cancel();
  show_ = nullptr;
}
