// The texture of the skill blocks, as UISkillBlockMesh reads it.
#include "assets/drawings/Drawings.h"
#include "assets/drawings/Symbols.h"

namespace {

// A tile is 4 by 4 cells, one for each mix of joined sides, so 192 across.
constexpr float blockCell = 48, blockTile = 4 * blockCell;

struct BlockKind {
  // Counted in tiles: {1, 2} puts the large form at 192, 384 and the small one at 192, 576.
  Vec2 tile;  // of its large form; the small one lies above it
  Color color;
  const char* symbol;
};
constexpr BlockKind blockKinds[] = {
    {{0, 0}, Color::bytes(238, 89, 89), "sword"},  {{1, 0}, Color::bytes(60, 183, 77), "heart"},
    {{2, 0}, Color::bytes(228, 188, 0), "shield"}, {{3, 0}, Color::bytes(69, 139, 255), "hourglass"},
    {{0, 2}, Color::bytes(201, 104, 221), "star"}, {{1, 2}, Color::bytes(96, 208, 208), "leaf"},
    {{2, 2}, Color::bytes(206, 190, 164), "gear"}};

// The block goes on past the sides where it has a neighbour, so its rim runs only around the whole of it.
void drawLargeBlockCell(Sketch& sheet, Rect cell, int across, int upright, Color color, const Shape& sign) {
  // A joined side runs 20 past the cell, so its rim and rounded corners fall outside and are cut
  // off; a free side ends 1 inside.
  const auto beyond = [](int isJoined) { return isJoined ? 20.f : -1.f; };
  // Bit 1 stands for a neighbour at the left or above, bit 2 for one at the right or below.
  const float left = beyond(across & 1), right = beyond(across & 2);
  const float above = beyond(upright & 1), below = beyond(upright & 2);
  Shape body =
      box({cell.x - left, cell.y - below, cell.width + left + right, cell.height + below + above}, 9);
  // Between two joints the rim turns a corner; where four cells meet, that makes a rivet.
  for (const int side : {1, 2})
    for (const int end : {1, 2})
      if (across & side && upright & end)
        body = body - circle({side == 1 ? cell.x : cell.right(), end == 1 ? cell.top() : cell.y}, 1.2f);
  // Clipping to the cell keeps the overhang of 20 off the neighbouring cells of the sheet.
  const Shape own = box(cell), face = grown(body, -4);
  sheet.fill(body & own, darker(color, 0.72f));
  sheet.fill(grown(body, -2) & own, lighter(color, 0.55f));
  sheet.fill(face & own, color);
  // Taking away a copy moved 3 up leaves a dark strip along the bottom; with a neighbour below,
  // the strip falls outside the cell.
  sheet.fill((face - moved(face, {0, 3})) & own, darker(color, 0.25f));
  const Vec2 corner = cell.center() - Vec2{11, 11};
  sheet.fill(placed(sign, Affine::of(corner - Vec2{0, 1.5f}, {0.22f, 0.22f}, 0)), darker(color, 0.25f));
  sheet.fill(placed(sign, Affine::of(corner, {0.22f, 0.22f}, 0)), lighter(color, 0.5f));
}

void drawSmallBlockCell(Sketch& sheet, Rect cell, Color color, const Shape& sign) {
  const Shape body = box(cell, 9), face = grown(body, -3);
  sheet.fill(body, darker(color, 0.45f));
  sheet.fill(face, lighter(color, 0.5f));
  sheet.fill(moved(face, {0, -3}) & face, lighter(color, 0.2f), darker(color, 0.06f));
  sheet.fill(placed(sign, Affine::of(cell.center() - Vec2{12, 13}, {0.24f, 0.24f}, 0)), lighter(color, 0.6f));
}

}  // namespace

void drawBlocks(Sketch& sheet, const Look&) {
  for (const bool isUsable : {true, false})
    for (const BlockKind& kind : blockKinds) {
      const Color color = isUsable ? kind.color : mix(kind.color, Color::bytes(70, 74, 96), 0.8f);
      const Shape sign = symbol(isUsable ? kind.symbol : "lock");
      // Locked blocks repeat the layout in the upper half. One half takes four tiles, 768, so the
      // sheet must be at least 1536 high.
      const Vec2 tile = kind.tile * blockTile + Vec2{0, isUsable ? 0 : sheet.height() / 2};
      for (int form = 0; form < 16; ++form) {
        // Form 6 gives across 2 and upright 1: joined at the right and above, in column 2 of row
        // 1.
        const int across = form % 4, upright = form / 4;
        Rect cell{tile.x + static_cast<float>(across) * blockCell,
                  tile.y + static_cast<float>(upright) * blockCell, blockCell, blockCell};
        drawLargeBlockCell(sheet, cell, across, upright, color, sign);
        cell.y += blockTile;
        drawSmallBlockCell(sheet, cell, color, sign);
      }
    }
}
