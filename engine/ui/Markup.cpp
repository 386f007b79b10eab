/*
 * Splits marked text into plain letters and a list of looks. readMarkup copies what lies between
 * marks, lets apply change a stack of colours and a slant flag, and notes a new look after each
 * mark; lookIndex later finds the look for a byte of the plain text.
 */
#include "engine/ui/Markup.h"

#include <algorithm>

#include "engine/scene/ComponentKind.h"

namespace {

constexpr std::size_t longestMark = 10;  // [RRGGBBAA]

// Changes the look as the mark says; false when it is none.
bool apply(std::string_view mark, std::vector<Color>& colors, bool& slanted) {
  Color color;
  if (mark == "-") {
    // With no colour open the mark still counts as one and vanishes from the text.
    if (!colors.empty()) colors.pop_back();
  } else if (mark == "i" || mark == "/i") {
    slanted = mark == "i";
  } else if (parseValue("#" + std::string(mark), color)) {
    colors.push_back(color);
  } else {
    return false;
  }
  return true;
}

}  // namespace

int MarkedText::lookIndex(int byte) const {
  // Of several looks that begin at one byte the last wins: with starts 0, 0 and 3, byte 0 gives
  // index 1.
  const auto after = std::upper_bound(looks.begin(), looks.end(), byte,
                                      [](int at, const Look& look) { return at < look.from; });
  return static_cast<int>(after - looks.begin()) - 1;
}

MarkedText readMarkup(std::string_view text) {
  MarkedText result;
  result.looks.emplace_back();
  result.text.reserve(text.size());
  std::vector<Color> colors;
  bool slanted = false;
  while (!text.empty()) {
    const std::size_t open = std::min(text.find('['), text.size());
    result.text += text.substr(0, open);
    text.remove_prefix(open);
    const std::size_t close = text.substr(0, longestMark).find(']');
    if (close == text.npos || !apply(text.substr(1, close - 1), colors, slanted)) {
      // Only the bracket itself passes as text, so a mark that follows closely is still found.
      result.text += text.substr(0, 1);
      text.remove_prefix(std::min<std::size_t>(1, text.size()));
      continue;
    }
    text.remove_prefix(close + 1);
    result.looks.push_back({static_cast<int>(result.text.size()), !colors.empty(),
                            colors.empty() ? Color{} : colors.back(), slanted});
  }
  return result;
}
