#pragma once
#include <functional>

#include "engine/task/Task.h"

// Shows the skill blocks and companions that the last reply has awakened. It has no show yet, and ends at
// once.
struct UIAutoSynthesisController {
  // `covered` is called when the screen behind it can no longer be seen.
  static Task<> Play(std::function<void()> /*covered*/) { co_return; }
};
