#include "server/Stamina.h"

#include <algorithm>

#include "rules/Recovery.h"

namespace server {
namespace {

std::uint32_t stepOf(const bsNetResCommonStatus& status) {
  return std::max(status.stamina_recovery_time, 1u);
}

// `next`: the seconds until the next point.
void set(bsNetResCommonStatus& status, std::uint32_t total, std::uint32_t next, DateTime now) {
  total = std::min(total, std::max(rules::mostStamina, status.max_stamina));
  status.stamina = std::min(total, status.max_stamina);
  status.stamina_over = static_cast<std::uint16_t>(total - status.stamina);
  const std::uint32_t missing = status.max_stamina - status.stamina;
  status.stamina_next_recovery_time = missing ? next : 0;
  status.stamina_recovery_date =
      missing ? now + TimeSpan::seconds(next + (missing - 1.0) * stepOf(status)) : now;
}

}  // namespace

void recover(bsNetResCommonStatus& status, DateTime now) {
  if (status.stamina >= status.max_stamina) return;
  const std::uint32_t step = stepOf(status);
  // Nobody waits longer than it takes from the last count, even when the clock was set back.
  const double longest = 1.0 * step * (status.max_stamina - status.stamina);
  status.stamina_recovery_date = std::min(status.stamina_recovery_date, now + TimeSpan::seconds(longest));
  const auto left = static_cast<std::uint32_t>(
      std::clamp((status.stamina_recovery_date - now).totalSeconds(), 0.0, 1.0 * step * status.max_stamina));
  const std::uint32_t missing = (left + step - 1) / step;
  status.stamina = status.max_stamina - std::min(missing, status.max_stamina);
  status.stamina_next_recovery_time = missing ? left - (missing - 1) * step : 0;
}

bool spendStamina(bsNetResCommonStatus& status, std::uint32_t cost, DateTime now) {
  if (cost == 0) return true;  // `set` counts in whole seconds, and each time would bring a part of one
  const std::uint32_t total = status.stamina + status.stamina_over;
  if (cost > total) return false;
  const bool waiting = status.stamina < status.max_stamina;
  set(status, total - cost, waiting ? status.stamina_next_recovery_time : stepOf(status), now);
  return true;
}

void addStamina(bsNetResCommonStatus& status, std::uint32_t points, DateTime now) {
  set(status, status.stamina + status.stamina_over + points, status.stamina_next_recovery_time, now);
}

}  // namespace server
