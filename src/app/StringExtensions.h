#pragma once
#include <string>
#include <string_view>

struct StringExtensions {
  // What a player typed, made safe for labels, which read square brackets as markup, and for the server's
  // lists. Symbols and emoji that the game's fonts lack are dropped.
  static std::string SanitizeBBCode(std::string_view self, bool del_ctrl_code);
  static bool IsBlank(std::string_view self);  // nothing in it can be seen
};
