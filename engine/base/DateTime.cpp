/*
 * Turns calendar dates, Unix seconds and texts into one count of ticks since the year 1, and back.
 * DateTime::of and parse share the checks in onCalendar; where these find no date, the first
 * throws and the second returns nothing. The way back goes through dayOf, which splits the day
 * from the time in it, also for negative ticks. Printing works on what parts() returns.
 */
#include "engine/base/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>

namespace {

constexpr std::int64_t perDay = 86400 * TimeSpan::perSecond;
constexpr std::int64_t unixEpoch = 719162 * perDay;  // 1970-01-01

// Where the standard calendar, which counts from 1970, has day 0 of ours.
constexpr std::chrono::sys_days firstDay = std::chrono::year(1) / 1 / 1;

std::optional<DateTime> onCalendar(int year, int month, int day, int hour, int minute, int second) {
  const std::chrono::year_month_day date(std::chrono::year(year),
                                         std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day)));
  const auto within = [](int value, int count) { return value >= 0 && value < count; };
  // The calendar types keep a month or day in a byte, where 257 may turn into 1 and pass ok(), so
  // the plain numbers are checked as well. What is left for ok() are month 0, day 0 and days that
  // a month lacks, such as 31 April.
  if (year < 1 || year > 9999 || !within(month, 13) || !within(day, 32) || !date.ok()) return {};
  if (!within(hour, 24) || !within(minute, 60) || !within(second, 60)) return {};
  const std::int64_t days = (std::chrono::sys_days(date) - firstDay).count();
  return DateTime{days * perDay + (hour * 3600 + minute * 60 + second) * TimeSpan::perSecond};
}

// The day that holds a moment, for those before the first day too.
std::int64_t dayOf(std::int64_t ticks) { return ticks / perDay - (ticks % perDay < 0); }

}  // namespace

// Rounded and not cut, since the product may fall just short of a whole tick.
TimeSpan TimeSpan::seconds(double s) { return {std::llround(s * perSecond)}; }

DateTime DateTime::of(int year, int month, int day, int hour, int minute, int second) {
  if (const auto made = onCalendar(year, month, day, hour, minute, second)) return *made;
  throw std::out_of_range("no calendar has this date");
}

std::optional<DateTime> DateTime::parse(std::string_view text) {
  constexpr std::string_view shape = "0000-00-00 00:00:00";
  if (text.size() != shape.size()) return {};
  int part[6] = {}, at = 0;
  // A '0' in the shape takes a digit into the current part; any other character must match and
  // starts the next part. "2018-04-09 07:05:00" ends as 2018, 4, 9, 7, 5, 0. The equal lengths
  // checked above keep both indexes in range.
  for (std::size_t i = 0; i < shape.size(); ++i) {
    if (shape[i] != '0') {
      if (text[i] != shape[i]) return {};
      ++at;
    } else {
      if (text[i] < '0' || text[i] > '9') return {};
      part[at] = part[at] * 10 + (text[i] - '0');
    }
  }
  return onCalendar(part[0], part[1], part[2], part[3], part[4], part[5]);
}

DateTime DateTime::fromUnix(double seconds) {
  constexpr double first = -62135596800.0, last = 253402300799.0;
  // Written this way round so that NaN, which fails the comparison, becomes the first moment: the
  // cast to an integer below needs a finite number in range.
  seconds = seconds > first ? std::min(seconds, last) : first;
  // Whole seconds and the rest apart: together they have more digits than a double.
  const double whole = std::floor(seconds);
  return {unixEpoch + static_cast<std::int64_t>(whole) * TimeSpan::perSecond +
          TimeSpan::seconds(seconds - whole).ticks};
}

double DateTime::unixSeconds() const { return TimeSpan{ticks - unixEpoch}.totalSeconds(); }

// Day 0 is a Monday, hence the shift by 1; the other 7 lift the negative remainders. Day 0 gives 8
// % 7 = 1, day -1 gives 7 % 7 = 0, a Sunday.
int DateTime::weekday() const { return static_cast<int>((dayOf(ticks) % 7 + 8) % 7); }

DateTime::Parts DateTime::parts() const {
  const std::int64_t day = dayOf(ticks);
  const std::chrono::year_month_day date(firstDay + std::chrono::days(day));
  // Counted from the start of its day, so never negative: tick -1 is 23:59:59.999 of day -1.
  const TimeSpan time{ticks - day * perDay};
  return {static_cast<int>(date.year()),
          static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day())),
          time.hourPart(),
          time.minutePart(),
          time.secondPart(),
          static_cast<int>(time.ticks % TimeSpan::perSecond / 10'000)};
}

std::string DateTime::text() const { return text("yyyy-MM-dd HH:mm:ss"); }

std::string DateTime::text(std::string_view pattern) const {
  const Parts now = parts();
  // The first form that fits is taken, so a longer one must stand before its own beginning: with M
  // ahead of MM, April would print as "44" and not "04".
  const std::pair<std::string_view, int> forms[] = {
      {"yyyy", now.year}, {"MM", now.month},  {"M", now.month},   {"dd", now.day},         {"d", now.day},
      {"HH", now.hour},   {"mm", now.minute}, {"ss", now.second}, {"fff", now.millisecond}};
  std::string made;
  while (!pattern.empty()) {
    const auto form =
        std::ranges::find_if(forms, [&](auto& known) { return pattern.starts_with(known.first); });
    if (form == std::end(forms)) {
      made += pattern.front();
      pattern.remove_prefix(1);
    } else {
      const std::string digits = std::to_string(form->second);
      // Fills up but never cuts: the year 987 at yyyy is "0987", month 12 at M stays "12".
      if (digits.size() < form->first.size()) made.append(form->first.size() - digits.size(), '0');
      made += digits;
      pattern.remove_prefix(form->first.size());
    }
  }
  return made;
}
