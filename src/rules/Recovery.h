#pragma once
#include <cstdint>
#include <functional>

class gdTable;

// Stamina and battle points come back with time, on the device as on the server:
//
//   const auto later = rules::recovered({bp, max_bp, next}, 600, rules::bpSteps(tables, grp_id));
namespace rules {

// What is gained beyond these is lost.
constexpr std::uint32_t mostStamina = 999, mostBp = 99;

struct Points {
  std::uint32_t now = 0, max = 0;
  double next =
      0;  // seconds to the next one; 0 when there is none to come, or when it has all its time ahead
};

// The seconds that it takes to come to this many points from one less; 0 for one that never comes.
using RecoverySteps = std::function<std::uint32_t(std::uint32_t point)>;
RecoverySteps bpSteps(const gdTable& tables, std::uint16_t bp_recovery_step_grp_id);

Points recovered(Points points, double seconds, const RecoverySteps& steps);
double secondsUntilFull(Points points, const RecoverySteps& steps);  // or until no more come

}  // namespace rules
