#pragma once
#include <string>
#include <vector>

#include "engine/sound/Cue.h"

namespace pack {

inline std::size_t framesIn(double seconds) { return static_cast<std::size_t>(seconds * soundRate + 0.5); }

// Sound on its way into a cue sheet.
struct Recording {
  std::string name;
  int number = 0;
  std::size_t channels = 1;
  std::vector<float> samples;  // those of the channels in turn

  std::size_t frames() const { return samples.size() / channels; }

  // Cuts it to this length and lays the rest over its start, so that the last notes ring on in the next
  // round.
  void closeLoop(std::size_t length);
  // Cuts off the end that can't be heard any more.
  void trim();
  // Makes the loudest stretch of so many seconds this loud, as a root mean square. Peaks that would pass the
  // ceiling are ducked. False when it is silent.
  [[nodiscard]] bool level(float loudness, double seconds, float ceiling);
};

}  // namespace pack
