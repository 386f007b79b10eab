/*
 * Cleans typed text character by character and tells whether a text shows anything. Markup and
 * list signs become full-width forms or spaces, while safe() marks what is to vanish with
 * `dropped`.
 */
#include "app/StringExtensions.h"

#include "engine/base/Text.h"

namespace {

// A zero character in the input is therefore left out as well.
constexpr char32_t dropped = 0;

char32_t safe(char32_t character, bool del_ctrl_code) {
  switch (character) {
    case '[':
      return U'［';
    case ']':
      return U'］';
    case '{':
      return U'｛';
    case '}':
      return U'｝';
    case ':':
      return U'：';
    case '\\':
      return U'＼';
    case ',':
    case '"':
      return ' ';
    case '\n':
    case '\r':
    case '\t':
      // Each becomes its own space, so "\r\n" gives two.
      return del_ctrl_code ? ' ' : character;
    default:
      break;
  }
  const bool symbol = character >= 0x2600 && character <= 0x27BF;
  return symbol || character > 0xFFFF ? dropped : character;
}

}  // namespace

std::string StringExtensions::SanitizeBBCode(std::string_view self, bool del_ctrl_code) {
  std::string result;
  while (!self.empty())
    if (const char32_t character = safe(takeCharacter(self), del_ctrl_code); character != dropped)
      addCharacter(result, character);
  return result;
}

// An empty text counts as blank: nothing is found outside the set.
bool StringExtensions::IsBlank(std::string_view self) {
  // Spaces, fillers, what has no width, and what the safe form leaves of an emoji.
  constexpr auto unseen = U" \u00a0\u00ad\u200b\u200c\u200d\u2060\u2800\u3000\u3164\ufe0e\ufe0f\ufeff";
  return charactersOf(self).find_first_not_of(unseen) == std::u32string::npos;
}
