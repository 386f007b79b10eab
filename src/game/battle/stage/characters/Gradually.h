#pragma once
#include "engine/task/Task.h"

namespace btl {

// Calls `show` once a frame with the part of the time that has passed: first with 0, last with 1. It stands
// still with the game.
template <class Show>
Task<> gradually(float span, Show show) {
  for (float passed = 0; passed < span; passed += Clock::get().frameTime()) {
    show(passed / span);
    co_await nextFrame();
  }
  show(1.f);
}

}  // namespace btl
