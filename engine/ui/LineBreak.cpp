/*
 * Finds where a text may be parted into lines by judging one pair of neighbouring characters at a
 * time. unbreakable walks the text with takeCharacter, which shortens the view it is given, and
 * stops at the first gap that mayBreak allows. beginsPhrase looks at a single gap and shares only
 * the character classes with it.
 */
#include "engine/ui/LineBreak.h"

#include "engine/base/Text.h"

using namespace std::string_view_literals;

namespace {

constexpr std::u32string_view neverFirst =
    U"、。，．・：；？！゛゜ヽヾゝゞ々〻ー―‐–—…‥〜～％℃）〕］｝〉》」』】〙〗〟’”｠»"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ｡､･ｰﾞﾟ｣ｧｨｩｪｫｬｭｮｯ,.:;?!%)]}";
constexpr std::u32string_view neverLast = U"（〔［｛〈《「『【〘〖〝‘“｟«｢([{￥＄¥$";

bool isBlank(char32_t c) { return c == ' ' || c == '\t'; }

// Marks that change the character before them.
bool joins(char32_t c) {
  return (c >= 0x300 && c < 0x370) || c == 0x3099 || c == 0x309A || (c >= 0xFE00 && c < 0xFE10) ||
         c == 0x200D || (c >= 0x1F3FB && c <= 0x1F3FF);
}

bool inWord(char32_t c) { return c < 0x2000 && !isBlank(c); }

// Words from elsewhere, which nobody reads in halves.
bool isKatakana(char32_t c) { return c >= 0x30A1 && c <= 0x30FC && c != U'・'; }

bool isHiragana(char32_t c) { return c >= 0x3041 && c <= 0x309F; }

// The order of the tests matters: neverFirst is asked before the blank, so a closing mark stays
// with what precedes it even after a blank.
bool mayBreak(char32_t before, char32_t after) {
  if (isBlank(after) || joins(after) || before == 0x200D) return false;
  if (neverFirst.find(after) != neverFirst.npos) return false;
  if (isBlank(before)) return true;
  if (isKatakana(before) && isKatakana(after)) return false;
  return neverLast.find(before) == neverLast.npos && !(inWord(before) && inWord(after));
}

}  // namespace

// "ab cd" gives 3: the gap before the blank is closed, the one after it is open. Without an open
// gap the whole length comes back.
std::size_t unbreakable(std::string_view text) {
  if (text.empty()) return 0;
  std::string_view rest = text;
  char32_t before = takeCharacter(rest);
  while (!rest.empty()) {
    std::string_view next = rest;
    const char32_t after = takeCharacter(next);
    if (mayBreak(before, after)) break;
    before = after;
    rest = next;
  }
  return text.size() - rest.size();
}

bool beginsPhrase(std::string_view text, std::size_t at) {
  if (at == 0 || at >= text.size()) return true;
  // Steps back over UTF-8 continuation bytes (10xxxxxx) to where the character before `at` starts.
  std::size_t last = at - 1;
  while (last > 0 && (text[last] & 0xC0) == 0x80) --last;
  std::string_view left = text.substr(last), right = text.substr(at);
  const char32_t before = takeCharacter(left), after = takeCharacter(right);
  if (isBlank(before) || before == U'を') return true;
  if (isHiragana(before)) return !isHiragana(after);
  return U"、。，．！？；）］｝〉》」』】,.!?;)"sv.find(before) != std::u32string_view::npos;
}
