/*
 * Pins how text passes between UTF-8 bytes and characters, how it is measured in UTF-16 units, and
 * what the helpers for pieces do at their edges. What is no character comes out as U+FFFD, one for
 * each bad byte.
 */
#include "engine/base/Text.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Text, CharactersGoInAndOut) {
  // Values around each change in length: one byte up to U+007F, two up to U+07FF, three up to
  // U+FFFF, then four.
  for (const char32_t character :
       {U'\0', U'\x7F', U'\x80', U'\x7FF', U'\x800', U'月', U'\xFFFF', U'😀', U'\x10FFFF'}) {
    std::string text;
    addCharacter(text, character);
    EXPECT_EQ(charactersOf(text), std::u32string(1, character));
  }
  std::string text;
  // Half of a surrogate pair and a value above U+10FFFF each turn into U+FFFD.
  addCharacter(text, 0xD83D);
  addCharacter(text, 0x110000);
  EXPECT_EQ(text, "\uFFFD\uFFFD");
}

TEST(Text, MalformedBytesAreReadOneByOne) {
  const std::pair<std::string_view, std::u32string_view> cases[] = {
      {"a\x80z", U"a\uFFFDz"},                            // a continuation without a start
      {"\xE6\x9C", U"\uFFFD\uFFFD"},                      // cut
      {"\xE6\x9Cz", U"\uFFFD\uFFFDz"},                    // broken off by another character
      {"\xC0\xAF", U"\uFFFD\uFFFD"},                      // a slash in a longer spelling
      {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},            // half of a pair
      {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},  // beyond the last character
      {"\xFF\xFE", U"\uFFFD\uFFFD"},
  };
  for (const auto& [text, characters] : cases) EXPECT_EQ(charactersOf(text), characters);
}

TEST(Text, IsMeasuredAndCutInUtf16UnitsButNeverInsideACharacter) {
  const std::string text = "a月😀b";
  EXPECT_EQ(utf16Length(text), 5u);
  // The emoji takes two units, so a cut at 3 would split it and gives the same as one at 2; 6 is
  // past the end and gives all.
  const char* cuts[] = {"", "a", "a月", "a月", "a月😀", "a月😀b", "a月😀b"};
  for (std::size_t units = 0; units < std::size(cuts); ++units)
    EXPECT_EQ(cutUtf16(text, units), cuts[units]) << units;
  EXPECT_EQ(cutUtf16("\xE6\xE6\xE6", 2), "\xE6\xE6");
}

TEST(Text, Pieces) {
  EXPECT_EQ(replace("aXbXX", "X", "XY"), "aXYbXYXY");
  EXPECT_EQ(replace("abc", "", "x"), "abc");
  EXPECT_THAT(split(",a,,b", ","), ElementsAre("", "a", "", "b"));
  EXPECT_THAT(split("", ","), ElementsAre(""));
  EXPECT_EQ(trim(" \t a b\r\n"), "a b");
  EXPECT_EQ(trim(" \n"), "");
  // Only A to Z change: [ comes right after Z, and Ä is no ASCII letter.
  EXPECT_EQ(lowerCase("Content-TYPE_[Ä月"), "content-type_[Ä月");
}
