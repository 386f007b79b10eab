#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

// One glyph, placed: a part of a glyph page and where it goes relative to the line's start on the base line.
struct Glyph {
  const Texture* page;
  Rect part;      // pixels from the page's top left
  Rect area;      // whole pixels, y up
  int character;  // index of its first byte in the text
};

struct GlyphRun {
  std::vector<Glyph> glyphs;
  float width = 0;
  std::vector<TexturePtr> pages;  // kept as long as the run is
};

// A typeface at any size. Text is shaped as its script asks; glyphs are drawn once and kept on shared pages.
//
// Sizes are pixels of the window, so that text is sharp in a window of any size. A label that is shown with a
// scale of s asks for its own size times s, and divides what it gets by s:
//   const float s = canvas.view().yy * place.yy;
//   const GlyphRun& run = font.shape(line, std::lround(size * s));
//   canvas.text(run.glyphs, place * Affine{1 / s, 0, 0, 1 / s, x, y}, color);
class Font {
 public:
  // Characters that it lacks come from the fallback, or else are boxes. So are all of a file that can't be
  // read, which is logged. `thicker` is added to every stroke, with round ends, as a part of the letters'
  // size: 0.04 makes a light typeface bold.
  static std::shared_ptr<Font> load(const std::string& file, std::shared_ptr<Font> fallback = nullptr,
                                    float thicker = 0);
  virtual ~Font() = default;

  // One line of text without markup. `outline` above 0 gives the glyphs' outer edge, that many pixels wide,
  // to be drawn below the text. The run is cached: ask again instead of keeping it, it may last only until
  // another is asked for.
  virtual const GlyphRun& shape(std::string_view line, int size, int outline = 0) = 0;
  virtual float ascent(int size) const = 0;
  virtual float lineHeight(int size) const = 0;
};

using FontPtr = std::shared_ptr<Font>;
