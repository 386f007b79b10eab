/*
 * Counts a player's battle points and sets the date when they will be full. Recovery works back
 * from that date to the time gone by, while spending and adding set a new total and derive the
 * date anew, so they need recoverBp to have run first.
 */
#include "server/BattlePoints.h"

#include <cmath>

#include "rules/Recovery.h"

namespace server {
namespace {

rules::RecoverySteps bpStepsOf(const Call& call) {
  return rules::bpSteps(call.tables, call.player.u_status.bp_recovery_step_grp_id);
}

rules::Points bpOf(const bsNetResCommonStatus& status) {
  return {status.bp + status.bp_over, status.max_bp, static_cast<double>(status.bp_next_recovery_time)};
}

void keepBp(bsNetResCommonStatus& status, rules::Points points) {
  status.bp = std::min(points.now, points.max);
  status.bp_over = static_cast<std::uint16_t>(points.now - status.bp);
  // Rounded up, as 0.4 seconds kept as 0 would mean a whole step still ahead.
  status.bp_next_recovery_time = static_cast<std::uint32_t>(std::ceil(points.next));
}

// The point that is on its way comes when it was due.
void setBp(Call& call, std::uint32_t total) {
  auto& status = call.player.u_status;
  const auto steps = bpStepsOf(call);
  rules::Points points = bpOf(status);
  points.now = total;
  // No time passes here, but this starts a step when points fall below the maximum and clears it
  // when they are full.
  keepBp(status, rules::recovered(points, 0, steps));
  status.bp_recovery_date = call.now + TimeSpan::seconds(rules::secondsUntilFull(bpOf(status), steps));
}

}  // namespace

void recoverBp(Call& call) {
  auto& status = call.player.u_status;
  if (status.bp >= status.max_bp) return;
  const auto steps = bpStepsOf(call);
  // Nobody waits longer than it takes from the last count, even when the clock was set back.
  const double longest = rules::secondsUntilFull(bpOf(status), steps);
  status.bp_recovery_date = std::min(status.bp_recovery_date, call.now + TimeSpan::seconds(longest));
  // If 100 seconds were needed at the last count and 30 still are, 70 have gone by.
  keepBp(status, rules::recovered(bpOf(status), longest - (status.bp_recovery_date - call.now).totalSeconds(),
                                  steps));
}

bool spendBp(Call& call, std::uint32_t cost) {
  const std::uint32_t total = bpOf(call.player.u_status).now;
  if (cost > total) return false;
  setBp(call, total - cost);
  return true;
}

void addBp(Call& call, std::uint32_t points) {
  setBp(call, std::min(bpOf(call.player.u_status).now + points, rules::mostBp));
}

}  // namespace server
