#pragma once
#include <deque>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"

// Where all fonts keep the glyphs that they have drawn: side by side on a few textures, so that most texts
// are drawn from one. Beyond a number of pages the oldest is given up; its glyphs are drawn again when
// needed.
class GlyphPages {
 public:
  // One picture of a glyph. Letters may stand between two pixels, in quarters.
  struct Cut {
    unsigned typeface, glyph;  // typeface 0 has only the box for what no font has
    int size, outline, quarter;
    friend bool operator==(const Cut&, const Cut&) = default;
  };
  struct Spot {
    TexturePtr page;
    Rect part;    // from the page's top left
    Vec2 offset;  // from the pen to its bottom left corner, y up
  };

  GlyphPages();
  static std::shared_ptr<GlyphPages> shared();  // there as long as any font
  unsigned newTypeface() { return ++typefaces_; }

  int givenUp() const { return givenUp_; }  // pages so far

  const Spot* find(const Cut& cut) const;
  const Spot& add(const Cut& cut, const Image& image, Vec2 offset);
  const Spot& box(int size, int outline);  // what stands for a character that no font has

 private:
  struct Hash {
    std::size_t operator()(const Cut& cut) const;
  };
  struct Row {
    int top, height, used;
  };
  struct Page {
    TexturePtr texture;
    std::vector<Row> rows;
    std::unordered_map<Cut, Spot, Hash> glyphs;

    std::optional<Vec2> take(int width, int height);  // the top left corner of free room
  };
  std::deque<Page> pages_;  // the newest last
  TexturePtr next_;
  unsigned typefaces_ = 0;
  int givenUp_ = 0;
};
