/*
 * Numbers days and weeks by whole division of the day count, and derives from that number both a
 * period's bounds and whether it is over.
 */
#include "server/Periods.h"

namespace server {
namespace {

int daysOfPeriod(Period period) { return period == Period::Weekly ? 7 : 1; }

}  // namespace

Period periodNamed(std::string_view word) {
  if (word.empty() || word == "always") return Period::Always;
  if (word == "daily") return Period::Daily;
  if (word == "weekly") return Period::Weekly;
  throw std::runtime_error("there is no period \"" + std::string(word) + "\"");
}

// The calendar's first day was a Monday.
std::int64_t turnOf(Period period, DateTime time) {
  // For weeks, days 7 to 13 give 1 and day 14 gives 2.
  return period == Period::Always ? 0 : dayOf(time) / daysOfPeriod(period);
}

bool isOver(Period period, DateTime date, DateTime now) {
  if (period == Period::Always) return false;
  // Numbers are compared, not elapsed time, so a daily count from late evening is over just after
  // midnight.
  return turnOf(period, now) > turnOf(period, date) || date - now > TimeSpan::days(daysOfPeriod(period));
}

DateTime startOf(Period period, DateTime time) {
  if (period == Period::Always) return DateTime::of(2000, 1, 1);
  // Undoes the division of `turnOf`: week 2 starts at 14 days.
  return {turnOf(period, time) * TimeSpan::days(daysOfPeriod(period)).ticks};
}

DateTime endOf(Period period, DateTime time) {
  if (period == Period::Always) return DateTime::of(2099, 12, 31, 23, 59, 59);
  // The next period's start less one second, so a week ends on Sunday at 23:59:59.
  return startOf(period, time) + TimeSpan::days(daysOfPeriod(period)) - TimeSpan::seconds(1);
}

}  // namespace server
