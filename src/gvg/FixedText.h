#pragma once
#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace btl {

// A text in N bytes of a record. What doesn't fit beside the closing zero is cut between two characters.
template <std::size_t N>
struct FixedText {
  std::array<char, N> bytes{};

  FixedText& operator=(std::string_view text) {
    std::size_t size = std::min(text.size(), N - 1);
    while (size > 0 && size < text.size() && (text[size] & 0xC0) == 0x80) --size;
    std::array<char, N> cut{};
    text.copy(cut.data(), size);
    bytes = cut;
    return *this;
  }
  std::string_view view() const { return {bytes.begin(), std::ranges::find(bytes, '\0')}; }
  std::string text() const { return std::string(view()); }
  static std::optional<FixedText> parse(std::string_view text) { return FixedText{} = text; }
};

}  // namespace btl
