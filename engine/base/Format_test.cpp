/*
 * Checks the three sides of number text: formatText filling places, parseNumber reading and
 * printNumber writing. Formatting cases pair a pattern with the exact text expected. A place that
 * can't be filled is expected back as it was written, since patterns come from data and a bad one
 * must stay visible.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Format, WritesNumbersInTheirForms) {
  // The ends of the 64-bit types: the largest unsigned value fits no signed type, and the least
  // signed value has no positive counterpart in its own type.
  constexpr auto mostLong = std::numeric_limits<std::uint64_t>::max();
  constexpr auto leastLong = std::numeric_limits<std::int64_t>::min();
  // Some rows pin down choices. An int16_t of -1 in hexadecimal is FFFF, cut to its own width.
  // 1.005 lies slightly below that decimal in binary, yet F2 must give 1.01, so rounding starts
  // from the 15 significant digits. -0.4 rounded to a whole loses its minus along with its digits.
  const struct {
    const char* pattern;
    FormatArgument argument;
    const char* text;
  } cases[] = {
      {"{0}", mostLong, "18446744073709551615"},
      {"{0}", leastLong, "-9223372036854775808"},
      {"{0}", std::uint8_t{200}, "200"},
      {"{0}", 0.7f * 3, "2.1"},
      {"{0}", 0.1 + 0.2, "0.3"},
      {"{0:D2}", 7, "07"},
      {"{0:d2}", -7, "-07"},
      {"{0:D2}", 100, "100"},
      {"{0:X2}", 10, "0A"},
      {"{0:x}", 0xBEEF, "beef"},
      {"{0:X2}", std::int16_t{-1}, "FFFF"},
      {"{0:F2}", 1.5f, "1.50"},
      {"{0:F2}", 3, "3.00"},
      {"{0:F2}", 1.005, "1.01"},
      {"{0:F1}", 0.05f, "0.1"},
      {"{0:F2}", 9.999, "10.00"},
      {"{0:F2}", 1.25e-7, "0.00"},
      {"{0:F0}", -0.4, "0"},
      {"{0:F0}", 1.5e20, "150000000000000000000"},
      {"{0:0}", 1234567, "1234567"},
      {"{0:#,0}", 0, "0"},
      {"{0:#,0}", 999, "999"},
      {"{0:#,0}", -1234567, "-1,234,567"},
      {"{0:#,0}", mostLong, "18,446,744,073,709,551,615"},
      {"{0:#,##0.0#}", 1234.5, "1,234.5"},
      {"{0:000}", 5, "005"},
      {"{0:#.##}", 0.25, ".25"},
      {"{0:D3}", "a text", "a text"},
  };
  for (const auto& c : cases) EXPECT_EQ(formatText(c.pattern, c.argument), c.text) << c.pattern;
}

TEST(Format, FillsPlacesByNumberAndWidth) {
  EXPECT_EQ(formatText("{1}:{0:D2}:{1}", 5, std::string("x")), "x:05:x");
  EXPECT_EQ(formatText("{0}{1,3}{2}[FFC852FF]{3,-3}[-]", "ランク", 9, "→", 10), "ランク  9→[FFC852FF]10 [-]");
  // Width counts characters, not bytes: the two characters here are six bytes, so a width of 3
  // adds one space. A width of 1 is already exceeded and cuts nothing.
  EXPECT_EQ(formatText("{0,3}|{0,-3}|{0,1}", "月日"), " 月日|月日 |月日");
  EXPECT_EQ(formatText("{{{0}}} {{0}}", 1), "{1} {0}");
}

TEST(Format, LeavesWhatItCannotRead) {
  for (const char* pattern :
       {"{1}", "{-1}", "{}", "{", "}", "{0", "{c}", "{0:Q2}", "{0:D-1}", "{0:D2x}", "{0,}", "{0,x}",
        "{0,99999999999}", "{0:F999}", "{0:0,}", "{0:0.0.0}", "{0:0,.0}", "{ 0}"})
    EXPECT_EQ(formatText(pattern, 5), pattern);
  // A fraction has no D or X form and there is no tenth argument, yet the last place is still
  // filled: one failure doesn't stop the rest.
  EXPECT_EQ(formatText("{0:D2} {0:X2} {9} {0:F1}", 2.5), "{0:D2} {0:X2} {9} 2.5");
}

TEST(Format, ReadsOnlyWholeNumbersThatFit) {
  EXPECT_EQ(parseNumber<std::uint64_t>("18446744073709551615"), std::numeric_limits<std::uint64_t>::max());
  EXPECT_EQ(parseNumber<std::uint32_t>("FF7F00ff", 16), 0xFF7F00FFu);
  EXPECT_EQ(parseNumber<float>("-1.5e3"), -1500.f);
  // 256 is one past the range; from_chars takes no leading space or plus, and no minus for an
  // unsigned type. The others leave characters unread.
  for (const char* text : {"", " 1", "1 ", "+1", "1x", "256", "-1", "1.0"})
    EXPECT_FALSE(parseNumber<std::uint8_t>(text)) << text;
  // from_chars itself accepts "nan" and "inf", so these two test the isfinite check.
  for (const char* text : {"", "nan", "inf", "1e999", "1,5", "0x10"})
    EXPECT_FALSE(parseNumber<double>(text)) << text;
}

TEST(Format, PrintsNumbersThatReadBackTheSame) {
  EXPECT_EQ(printNumber(0.1f), "0.1");
  EXPECT_EQ(parseNumber<double>(printNumber(1.0 / 3)), 1.0 / 3);
  EXPECT_EQ(printNumber(double{0.1f}, 15), "0.100000001490116");
  EXPECT_EQ(printNumber(1e20, 15), "1E+20");
}
