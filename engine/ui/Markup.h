#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

// A text without its marks, and how its letters look from one byte on to the next such place.
struct MarkedText {
  struct Look {
    int from = 0;
    bool colored = false;  // has a colour of its own
    Color color;
    bool slanted = false;
  };
  std::string text;
  std::vector<Look> looks;  // the first begins at 0

  int lookIndex(int byte) const;
};

// "[RRGGBB]" and "[RRGGBBAA]" begin a colour, "[-]" goes back to the one before; "[i]" and "[/i]" enclose
// slanted letters. Other brackets are part of the text.
MarkedText readMarkup(std::string_view text);
