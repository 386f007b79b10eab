/*
 * Reads, writes, measures and cuts UTF-8, with a few plain string helpers. takeCharacter is the
 * one decoder: charactersOf, utf16Length and cutUtf16 call it until the view is empty, so they
 * agree on how malformed bytes count. The helpers work on bytes.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <bit>

namespace {

constexpr char32_t unreadable = 0xFFFD;

bool isCharacter(char32_t value) { return value < 0xD800 || (value > 0xDFFF && value <= 0x10FFFF); }

// Above U+FFFF, UTF-16 needs a surrogate pair.
std::size_t utf16Units(char32_t character) { return character > 0xFFFF ? 2 : 1; }

}  // namespace

char32_t takeCharacter(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text.front());
  const int ones = std::countl_one(first);  // as many as the character has bytes, but none for a single byte
  const std::size_t length = ones == 0 ? 1 : static_cast<std::size_t>(ones);
  constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};  // a longer spelling than needed is malformed
  // A single leading one marks a continuation byte, which can't start a character. The limit of 4
  // also keeps the index into the table of least values in range.
  bool sound = ones != 1 && ones <= 4 && length <= text.size();
  // Strips the length bits: 0xE6 has three leading ones, so the mask is 0x0F and 6 remains. The
  // bytes 9C and 88 then add six bits each, giving 0x6708.
  char32_t value = first & (0x7F >> ones);
  for (std::size_t i = 1; sound && i < length; ++i) {
    const auto next = static_cast<unsigned char>(text[i]);
    sound = (next & 0xC0) == 0x80;
    value = value << 6 | (next & 0x3F);
  }
  sound = sound && value >= least[length] && isCharacter(value);
  // After a malformed start only one byte goes, so the loops of the callers still advance and a
  // good character right behind it isn't lost.
  text.remove_prefix(sound ? length : 1);
  return sound ? value : unreadable;
}

void addCharacter(std::string& text, char32_t character) {
  if (!isCharacter(character)) character = unreadable;
  constexpr char32_t lead[] = {0, 0xC0, 0xE0, 0xF0};
  // The number of continuation bytes, each carrying six bits. For 0x6708 it is 2, and the first
  // byte becomes 0xE0 | 6.
  const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  text += static_cast<char>(lead[more] | character >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
}

std::u32string charactersOf(std::string_view text) {
  std::u32string characters;
  while (!text.empty()) characters += takeCharacter(text);
  return characters;
}

std::size_t utf16Length(std::string_view text) {
  std::size_t units = 0;
  while (!text.empty()) units += utf16Units(takeCharacter(text));
  return units;
}

std::string cutUtf16(std::string_view text, std::size_t units) {
  std::string_view rest = text;
  std::size_t fitting = 0;
  while (!rest.empty()) {
    const std::size_t needed = utf16Units(takeCharacter(rest));
    // Stops at the first character that doesn't fit, even if a later one would: with 2 units,
    // "a😀b" gives "a", as the emoji needs 2 and only 1 is left.
    if (needed > units) break;
    units -= needed;
    fitting = text.size() - rest.size();
  }
  return std::string(text.substr(0, fitting));
}

std::string replace(std::string_view text, std::string_view from, std::string_view to) {
  // An empty text is found at once and removes nothing, so the loop would never end.
  if (from.empty()) return std::string(text);
  std::string made;
  // The search goes on behind each match, so inserted text isn't searched again: "aa" to "b" turns
  // "aaa" into "ba".
  for (std::size_t at; (at = text.find(from)) != text.npos; text.remove_prefix(at + from.size()))
    made.append(text.substr(0, at)).append(to);
  return made.append(text);
}

std::vector<std::string> split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  if (!separator.empty())
    for (std::size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
      pieces.emplace_back(text.substr(0, at));
  // The rest after the last separator counts even when empty: "a,b," gives "a", "b" and "".
  pieces.emplace_back(text);
  return pieces;
}

std::string trim(std::string_view text) {
  constexpr std::string_view blank = " \t\r\n";
  const std::size_t first = text.find_first_not_of(blank);
  // For a text of blanks alone, substr would throw at npos.
  if (first == text.npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(blank) - first + 1));
}

std::string lowerCase(std::string_view text) {
  std::string made(text);
  // Bytes of longer characters lie outside A to Z, so they stay intact, whatever the locale.
  std::ranges::transform(made, made.begin(),
                         [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
  return made;
}
