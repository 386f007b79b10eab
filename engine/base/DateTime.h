#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time with a sign, counted in ticks of 100 nanoseconds.
struct TimeSpan {
  std::int64_t ticks = 0;
  static constexpr std::int64_t perSecond = 10'000'000;
  static TimeSpan seconds(double s);  // to the nearest tick
  static TimeSpan minutes(double m) { return seconds(m * 60); }
  static TimeSpan hours(double h) { return seconds(h * 3600); }
  static TimeSpan days(double d) { return seconds(d * 86400); }
  // Whole parts, cut towards zero, as a clock shows them.
  int dayPart() const { return static_cast<int>(ticks / perSecond / 86400); }
  int hourPart() const { return static_cast<int>(ticks / perSecond / 3600 % 24); }
  int minutePart() const { return static_cast<int>(ticks / perSecond / 60 % 60); }
  int secondPart() const { return static_cast<int>(ticks / perSecond % 60); }
  double totalSeconds() const { return static_cast<double>(ticks) / perSecond; }
  double totalMinutes() const { return totalSeconds() / 60; }
  double totalHours() const { return totalSeconds() / 3600; }
  double totalDays() const { return totalSeconds() / 86400; }
  friend auto operator<=>(TimeSpan, TimeSpan) = default;
  friend TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
};

// A calendar date and time of day without a time zone. The default is the smallest: 0001-01-01 00:00:00.
struct DateTime {
  std::int64_t ticks = 0;  // since 0001-01-01 00:00:00

  // Throws std::out_of_range for a date that no calendar has.
  static DateTime of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  // Exactly "yyyy-MM-dd HH:mm:ss"; nothing for any other text or a date that no calendar has.
  static std::optional<DateTime> parse(std::string_view text);
  static DateTime fromUnix(double seconds);  // held between the years 1 and 9999

  struct Parts {
    int year, month, day, hour, minute, second, millisecond;
  };
  Parts parts() const;
  int weekday() const;  // 0 is Sunday
  double unixSeconds() const;
  std::string text() const;  // "yyyy-MM-dd HH:mm:ss"
  // Letters stand for the parts: yyyy, M, MM, d, dd, HH, mm, ss, fff. Anything else is copied.
  std::string text(std::string_view pattern) const;

  friend auto operator<=>(DateTime, DateTime) = default;
  friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
  friend DateTime operator+(DateTime a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend DateTime operator-(DateTime a, TimeSpan b) { return {a.ticks - b.ticks}; }
};
