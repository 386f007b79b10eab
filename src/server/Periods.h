#pragma once
#include "server/Call.h"

// What begins anew with each of the server's days or weeks. Weeks begin on Monday.
//
//   const Period period = periodNamed(offer.period);
//   if (isOver(period, count.date, call.now)) count = {.date = call.now};
//   shown.ed_date = endOf(period, call.now);
namespace server {

enum class Period : std::uint8_t { Always, Daily, Weekly };

// As content writes it: "always" or nothing, "daily", "weekly". Any other word is a std::runtime_error.
Period periodNamed(std::string_view word);

// The number of the day or week, one more for each; 0 for what is always the same.
std::int64_t turnOf(Period period, DateTime time);
// Whether the day or week of a date is over. One that lies ahead by more than its own length was reckoned
// while the clock was wrong, and counts as over.
bool isOver(Period period, DateTime date, DateTime now);
// Its first and its last second. What is always the same lasts from 2000 to the end of 2099.
DateTime startOf(Period period, DateTime time);
DateTime endOf(Period period, DateTime time);

}  // namespace server
