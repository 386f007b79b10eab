#pragma once
#include <string>

namespace Table {

// A text that players read. Files keep these apart from a table's other texts, which are std::string.
struct LangText : std::string {
  using std::string::string;
  LangText(std::string text) : std::string(std::move(text)) {}
};

}  // namespace Table
