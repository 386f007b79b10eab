// The icons that content/emoji.txt lists: an emoji on a tile.
#include <ft2build.h>
#include FT_FREETYPE_H

#include <cstring>

#include "assets/drawings/Drawings.h"
#include "engine/draw/Bitmap.h"
#include "engine/scene/ComponentKind.h"
#include "tools/pack/Lines.h"
#include "tools/pack/PicturePath.h"

namespace {

constexpr const char* list = "emoji.txt";
constexpr const char* typeface = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
// With the share below, the longer side of a glyph spans 128 * 0.7 = 89.6 pixels of the tile.
constexpr int side = 128;
constexpr float share = 0.7f;  // of the tile that the emoji takes

// The typeface has pictures of one size only. Empty when it lacks the character.
Bitmap glyphOf(char32_t character) {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  // The last argument of FT_Select_Size picks the first of the sizes that the typeface holds as
  // pictures.
  if (FT_Init_FreeType(&library) || FT_New_Face(library, typeface, 0, &face) || FT_Select_Size(face, 0))
    throw std::runtime_error(std::string("cannot read ") + typeface);
  Bitmap glyph;
  // FreeType gives index 0 for a character that the typeface lacks, and the bitmap then stays
  // empty for draw() to refuse.
  const FT_UInt index = FT_Get_Char_Index(face, character);
  if (index && !FT_Load_Glyph(face, index, FT_LOAD_COLOR) &&
      face->glyph->bitmap.pixel_mode == FT_PIXEL_MODE_BGRA) {
    const FT_Bitmap& from = face->glyph->bitmap;
    glyph = Bitmap(static_cast<int>(from.width), static_cast<int>(from.rows));
    // Row by row, since the pitch of FreeType's buffer need not be four bytes times the width.
    for (int y = 0; y < glyph.height; ++y)
      std::memcpy(glyph.row(y), from.buffer + y * from.pitch, from.width * 4);
  }
  // This frees the face and its glyph too, so the pixels must have been copied by now.
  FT_Done_FreeType(library);
  return glyph;
}

// The mean of the glyph's pixels under one of the tile, each channel from 0 to 255.
std::array<float, 4> sample(const Bitmap& glyph, int x, int y) {
  constexpr int grid = 4;
  // Glyph pixels for one pixel of the tile: a glyph 136 wide and 128 high gives 136 / 89.6, about
  // 1.52.
  const float step = static_cast<float>(std::max(glyph.width, glyph.height)) / (side * share);
  std::array<float, 4> mean{};
  for (int i = 0; i < grid * grid; ++i) {
    const float u = glyph.width / 2.f + (x - side / 2 + (i % grid + 0.5f) / grid) * step;
    const float v = glyph.height / 2.f + (y - side / 2 + (i / grid + 0.5f) / grid) * step;
    // A point beside the glyph counts as clear but still has its sixteenth in the mean, which
    // softens the edges.
    if (u < 0 || v < 0 || u >= glyph.width || v >= glyph.height) continue;
    const std::uint32_t pixel = glyph.row(static_cast<int>(v))[static_cast<int>(u)];
    for (int c = 0; c < 4; ++c) mean[c] += static_cast<float>(pixel >> 8 * c & 255) / (grid * grid);
  }
  return mean;
}

// The dark line around it that all drawings have, three pixels wide.
std::array<float, 4> outline(const Bitmap& glyph, int x, int y) {
  const auto covered = [&](int u, int v) { return sample(glyph, x + u, y + v)[3] / 255; };
  float most = 0;
  // Each offset is turned by quarter circles, so (3, 1) also gives (-1, 3), (-3, -1) and (1, -3):
  // sixteen points around the pixel.
  constexpr std::pair<int, int> quarter[] = {{3, 0}, {3, 1}, {2, 2}, {1, 3}};
  for (const auto& [u, v] : quarter)
    most = std::max({most, covered(u, v), covered(-v, u), covered(-u, -v), covered(v, -u)});
  // The colour is scaled by the cover as well, because layOver() expects channels already
  // multiplied by their alpha.
  return {0x38 * most, 0x22 * most, 0x3a * most, 255 * most};
}

void layOver(std::uint32_t& pixel, const std::array<float, 4>& over) {
  std::uint32_t mixed = 0;
  for (int c = 0; c < 4; ++c) {
    // With half cover, 100 over 200 gives 100 + 200 * 0.5 = 200. The half added below rounds to
    // the nearest whole number.
    const float value = over[c] + static_cast<float>(pixel >> 8 * c & 255) * (1 - over[3] / 255);
    mixed |= static_cast<std::uint32_t>(std::min(value + 0.5f, 255.f)) << 8 * c;
  }
  pixel = mixed;
}

Image draw(const pack::Line& line) {
  Look look;
  if (!parseValue(line.cells[2], look.color))
    throw pack::Mistake{list, line.number, line.cells[2] + " is no colour"};
  std::u32string characters = charactersOf(line.cells[1]);
  // Without this, an emoji followed by the selector would count as two characters and be refused.
  // Sequences of several characters remain longer than one and are refused.
  std::erase(characters, U'\uFE0F');  // only asks for colours
  const Bitmap glyph = characters.size() == 1 ? glyphOf(characters[0]) : Bitmap();
  if (glyph.pixels.empty()) throw pack::Mistake{list, line.number, line.cells[1] + " is not one emoji"};

  Sketch tile(side, side, side);
  drawTile(tile, look);
  Bitmap icon(tile.image());
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // The line goes on first, so that the glyph covers its inner part.
      layOver(icon.row(y)[x], outline(glyph, x, y));
      layOver(icon.row(y)[x], sample(glyph, x, y));
    }
  return icon.image();
}

}  // namespace

MAKER(emoji) {
  maker.countCode("src/assets/drawings");
  for (const pack::Line& line : pack::linesOf(maker, list, 3)) {
    const std::string path = pack::picturePath(maker, line.cells[0]);
    maker.add(path, line.cells[1] + line.cells[2],
              [line, path](pack::Job& job) { job.put(path, draw(line).encode()); });
  }
}
