#pragma once
#include <cstdint>
#include <string>

#include "engine/data/Record.h"

// All sound is at this rate. A frame is one sample for each side.
inline constexpr int soundRate = 44100;

// A sound that can be played.
struct Cue {
  std::string name;
  std::int32_t number = 0;
  std::uint8_t category = 0;  // whose volume it has
  std::uint32_t frames = 0;   // its length
  bool loops = false;
  bool streamed = false;               // its recording lies in the sheet's second file
  std::uint32_t offset = 0, size = 0;  // of its recording, in bytes
  RECORD(Cue, name, number, category, frames, loops, streamed, offset, size)
};
