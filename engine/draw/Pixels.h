#pragma once
#include <cstdint>
#include <cstring>

// Several pixels at a time, for the files that draw in memory.
namespace raster {

// Four pixels as they lie in memory, and two with 16 bits for each channel: blue, green, red, alpha.
using Four = std::uint8_t __attribute__((vector_size(16)));
using Pair = std::uint16_t __attribute__((vector_size(16)));
using Words = std::uint32_t __attribute__((vector_size(16)));
using Halves = std::uint64_t __attribute__((vector_size(16)));

inline Four load(const std::uint32_t* pixels) {
  Four four;
  std::memcpy(&four, pixels, sizeof four);
  return four;
}
inline void store(std::uint32_t* pixels, Four four) { std::memcpy(pixels, &four, sizeof four); }

inline bool isClear(Four four) { return (((Halves)four)[0] | ((Halves)four)[1]) == 0; }
inline bool isSolid(Four four) { return isClear((Four)(~(Words)four >> 24)); }

}  // namespace raster
