#include "engine/ui/LineBreak.h"

#include "engine/base/Text.h"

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

bool mayBreak(char32_t before, char32_t after) {
  if (isBlank(after) || joins(after) || before == 0x200D) return false;
  if (neverFirst.find(after) != neverFirst.npos) return false;
  if (isBlank(before)) return true;
  if (isKatakana(before) && isKatakana(after)) return false;
  return neverLast.find(before) == neverLast.npos && !(inWord(before) && inWord(after));
}

}  // namespace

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
