#pragma once
#include "engine/base/Text.h"
#include "tools/pack/Job.h"

namespace pack {

struct Line {
  int number;
  std::vector<std::string> cells;
};

// The lines of a list whose cells stand between bars. One that begins with "#" is a remark.
inline std::vector<Line> linesOf(Sources& sources, const std::string& file, std::size_t cells) {
  std::vector<Line> lines;
  int number = 0;
  for (const std::string& text : split(sources.readIfThere(file).value_or(""), "\n")) {
    ++number;
    if (trim(text).empty() || text.starts_with('#')) continue;
    Line& line = lines.emplace_back(number);
    for (const std::string& cell : split(text, "|")) line.cells.push_back(trim(cell));
    if (line.cells.size() != cells)
      throw Mistake{file, number, "a line has " + std::to_string(cells) + " cells"};
  }
  return lines;
}

}  // namespace pack
