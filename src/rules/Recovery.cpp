/*
 * Moves a count of points towards its maximum, each point taking the seconds that the step
 * function gives for the count it leads to. Both public functions run the same loop: one keeps the
 * changed points, the other waits without end and keeps the time.
 */
#include "rules/Recovery.h"

#include "tables/gdTable.h"
#include "tables/rows/M_BpRecoveryStep.h"

namespace rules {
namespace {

// Lets at most so many seconds go by, and gives those in which points were on their way.
double waitFor(Points& points, double seconds, const RecoverySteps& steps) {
  double waited = 0;
  for (; points.now < points.max; ++points.now, points.next = 0) {
    if (points.next <= 0) points.next = steps(points.now + 1);
    if (points.next <= 0) break;
    // With 2 points, 5 seconds to the next and steps of 10, waiting 12 seconds gives 3 points and
    // leaves 3 seconds.
    if (seconds < waited + points.next) {
      points.next -= seconds - waited;
      return seconds;
    }
    waited += points.next;
  }
  points.next = 0;
  return waited;
}

}  // namespace

RecoverySteps bpSteps(const gdTable& tables, std::uint16_t bp_recovery_step_grp_id) {
  return [&tables, bp_recovery_step_grp_id](std::uint32_t point) -> std::uint32_t {
    for (const auto& step : tables.BpRecoveryStep)
      if (step.bp_recovery_step_grp_id == bp_recovery_step_grp_id && step.bp_lower <= point &&
          point <= step.bp_upper)
        return step.recovery_time;
    return 0;
  };
}

Points recovered(Points points, double seconds, const RecoverySteps& steps) {
  waitFor(points, std::max(0., seconds), steps);
  return points;
}

double secondsUntilFull(Points points, const RecoverySteps& steps) {
  return waitFor(points, std::numeric_limits<double>::infinity(), steps);
}

}  // namespace rules
