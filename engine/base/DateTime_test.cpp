/*
 * Checks dates against known tick counts, then the texts that must be refused, printing after a
 * pattern and the parts of a time span. The table of the first test goes through reading, printing
 * and the Unix conversions in both directions, so two errors that cancel each other out would
 * still show against the fixed numbers.
 */
#include "engine/base/DateTime.h"

#include <gtest/gtest.h>

TEST(DateTime, CountsTicksAsTheCalendarDoes) {
  // The rows hold both ends of the range, the moment where Unix time is 0 and a leap day in a year
  // that divides by 400.
  const struct {
    const char* text;
    std::int64_t ticks;
    double unix;
    int weekday;
  } cases[] = {
      {"0001-01-01 00:00:00", 0, -62135596800, 1},
      {"1970-01-01 00:00:00", 621355968000000000, 0, 4},
      {"2000-02-29 23:59:59", 630874655990000000, 951868799, 2},
      {"2018-04-09 07:05:00", 636588543000000000, 1523257500, 1},
      {"9999-12-31 23:59:59", 3155378975990000000, 253402300799, 5},
  };
  for (const auto& c : cases) {
    const auto date = DateTime::parse(c.text);
    ASSERT_TRUE(date) << c.text;
    EXPECT_EQ(date->ticks, c.ticks) << c.text;
    EXPECT_EQ(date->unixSeconds(), c.unix) << c.text;
    EXPECT_EQ(date->weekday(), c.weekday) << c.text;
    EXPECT_EQ(date->text(), c.text);
    EXPECT_EQ(DateTime::fromUnix(c.unix), *date) << c.text;
  }
}

TEST(DateTime, ReadsNothingFromOtherTexts) {
  for (const char* text :
       {"", "2018-04-09", "2018-4-9 07:05:00", "2018-04-09T07:05:00", "2018-04-09 07:05:00 ",
        " 2018-04-09 07:05:0", "2018-04-09 07:05:0x", "2018-04-09 -7:05:00", "0000-00-00 00:00:00",
        "2019-02-29 00:00:00", "1900-02-29 00:00:00", "2018-13-01 00:00:00", "2018-04-31 00:00:00",
        "2018-04-09 24:00:00", "2018-04-09 07:60:00", "2018-04-09 07:05:60"})
    EXPECT_FALSE(DateTime::parse(text)) << text;
  // 257 is 1 when cut to a byte, so a check made after such a cut would take it for January.
  EXPECT_THROW(DateTime::of(2018, 257, 1), std::out_of_range);
}

TEST(DateTime, IsPrintedAfterAPattern) {
  const DateTime date = DateTime::of(2018, 4, 9, 7, 5, 3) + TimeSpan::seconds(0.042);
  EXPECT_EQ(date.text("yyyy/M/d(月) HH:mm"), "2018/4/9(月) 07:05");
  EXPECT_EQ(date.text("yyyyMMddHHmmss.fff"), "20180409070503.042");
}

TEST(TimeSpan, ShowsItsPartsCutTowardsZero) {
  // 2020 has a 29 February, so 1 March is two days after the 28th.
  const TimeSpan span = DateTime::of(2020, 3, 1, 2, 3, 4) - DateTime::of(2020, 2, 28);
  for (const auto& [part, sign] : {std::pair(span, 1), std::pair(TimeSpan{} - span, -1)}) {
    EXPECT_EQ(part.dayPart(), 2 * sign);
    EXPECT_EQ(part.hourPart(), 2 * sign);
    EXPECT_EQ(part.minutePart(), 3 * sign);
    EXPECT_EQ(part.secondPart(), 4 * sign);
  }
  EXPECT_EQ(TimeSpan::seconds(1.1).ticks, 11'000'000);
}
