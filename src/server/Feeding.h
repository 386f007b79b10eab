#pragma once
#include "server/Call.h"

namespace server {

// How well it goes when something is fed.
struct Success {
  std::uint8_t success_degree = 1;
  std::uint32_t weight = 1, percent = 100;  // how often it happens, and what the materials then bring
  RECORD(Success, success_degree, weight, percent)
};
struct Feeding {
  std::vector<Success> growth;
  RECORD(Feeding, growth)
};

inline Success drawSuccess(Call& call) {
  const auto* drawn = pick(call.content<Feeding>().growth, &Success::weight, call.world.chance);
  return drawn ? *drawn : Success{};
}

}  // namespace server
