#pragma once
#include <functional>

#include "data/gdZinda.h"
#include "engine/task/Task.h"

// Shows who has answered the lanterns, and then what they have awakened. It plays over the screen's cover,
// and leaves the screen covered.
//
//   co_await UIZinduAnimation::StartAnim(direction, unit_ids, [&] { lock.drop(); });
struct UIZinduAnimation {
  static constexpr const char* PATH_VIEW = "View/lumoskry";

  // `preProcess` is called when the companions are on the device. However the task ends, input, music, back
  // key and character camera are as they were.
  static Task<> StartAnim(gdZindaDirection direction, std::vector<std::uint16_t> units,
                          std::function<void()> preProcess = {});
};
