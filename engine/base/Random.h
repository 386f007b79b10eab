#pragma once
#include <cstdint>
#include <random>

#include "engine/base/Manager.h"

// The one source of chance; the same seed gives the same game.
class Random : public Manager<Random> {
 public:
  explicit Random(std::uint64_t seed) : engine_(seed) {}
  int between(int least, int most);  // both included; least when most is below it
  int below(int count) { return count < 1 ? 0 : between(0, count - 1); }
  float unit() { return static_cast<float>(engine_() >> 40) / static_cast<float>(1 << 24); }  // [0, 1)
  std::uint64_t bits() { return engine_(); }

 private:
  std::mt19937_64 engine_;
};
