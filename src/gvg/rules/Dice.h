#pragma once
#include <cstdint>

namespace gvg {

// Stirs the bits, so that neighbouring numbers give unrelated ones.
constexpr std::uint64_t stir(std::uint64_t x) {
  x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9;
  x = (x ^ x >> 27) * 0x94D049BB133111EB;
  return x ^ x >> 31;
}

// All the chance that the rules have. The same seed gives the same throws on every machine.
struct Dice {
  std::uint32_t seed;

  // From 0 to `sides` - 1.
  int roll(int sides) {
    seed = seed * 1664525 + 1013904223;
    return static_cast<int>(stir(seed) % static_cast<std::uint64_t>(sides));
  }
  // What is certain throws nothing.
  bool percent(std::int64_t chance) { return chance >= 100 || (chance > 0 && roll(100) < chance); }
};

}  // namespace gvg
