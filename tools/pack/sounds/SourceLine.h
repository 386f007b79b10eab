/*
 * Splits a text of recipes into lines that remember where they stand, so that whoever reads their
 * cells and numbers later can refuse one with its file and line number. sourceLinesOf makes them,
 * cells and parse take them apart, and both end in refuse when something is wrong.
 */
#pragma once
#include <charconv>

#include "engine/base/Text.h"
#include "tools/pack/Job.h"

namespace pack {

// A line of a list, without its remark.
struct SourceLine {
  std::string file;
  int number = 0;
  std::string text;

  [[noreturn]] void refuse(const std::string& why) const { throw Mistake{file, number, why}; }

  std::vector<std::string> cells(std::size_t count) const {
    auto all = split(text, "|");
    if (all.size() != count) refuse("a line has " + std::to_string(count) + " cells here");
    for (std::string& cell : all) cell = trim(cell);
    return all;
  }

  template <class T>
  T parse(const std::string& word, T least, T most) const {
    T value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word must be a number: "12x" and an empty word are refused.
    if (error != std::errc() || end != word.data() + word.size()) refuse('"' + word + "\" is no number");
    if (!(value >= least && value <= most)) refuse(word + " is out of range");
    return value;
  }
};

// Those that say something. A remark begins with #.
inline std::vector<SourceLine> sourceLinesOf(const std::string& file, std::string_view text) {
  std::vector<SourceLine> lines;
  int number = 0;
  for (std::string& line : split(text, "\n")) {
    ++number;
    // Without a # find gives the greatest size there is, so the line keeps its length.
    line.resize(std::min(line.size(), line.find('#')));
    if (!trim(line).empty()) lines.push_back({file, number, std::move(line)});
  }
  return lines;
}

}  // namespace pack
