#pragma once
#include <vector>

#include "engine/draw/Font.h"
#include "engine/ui/Markup.h"

// How a text is to be laid out. Lengths are in pixels.
struct TextFrame {
  int size = 16;      // of the letters
  int leastSize = 0;  // 0: they keep their size; else they shrink down to this until the text fits
  float width = 0;    // lines are broken here; 0: only where the text says so
  float height = 0;   // lines below it are left out, or the letters shrink; 0: no end
  int maxLines = 0;   // 0: no end
  float spacing = 0;  // more between two lines
  float align = 0;    // 0 left, 1 right
  int outline = 0;    // how wide the letters' outer edge is
};

// A text laid out: where each letter goes, from the top left corner of its lines, y up.
struct TextBlock {
  struct Run {  // letters of one line that look the same
    int begin, end;
    int look;    // in the text's list
    float base;  // the line's base line
  };
  struct Letters {
    std::vector<Glyph> glyphs;
    std::vector<Run> runs;
  };
  struct Line {
    int begin, end;  // bytes of the text without its marks
    float left, base, width;
  };

  Letters letters, edges;
  std::vector<Line> lines;
  int size = 0;        // of the letters
  Vec2 extent;         // of all lines
  bool isCut = false;  // lines were left out

  void layOut(const MarkedText& text, Font& font, const TextFrame& frame);

 private:
  void place(const MarkedText& text, Font& font, const TextFrame& frame);
  void add(Letters& to, const GlyphRun& run, const Line& line, const MarkedText& text);

  std::vector<TexturePtr> pages_;  // of the letters
};
