/*
 * Places blocks of up to five by five cells on a board and tells which blocks a new one pushes
 * off. A BlockShape is read from table rows into bit lines, and the board stores a block id for
 * each cell. The questions and the laying go through collision, so a place that fits is one where
 * set pushes nothing off.
 */
#include "rules/AuraBoard.h"

#include <algorithm>

#include "tables/gdTable.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillBlockShape.h"

namespace rules {

BlockShape::BlockShape(const Table::M_SkillBlockShapeRow* row) {
  // Larger sizes would read past the five lines or shift by a negative count, so the shape stays
  // empty.
  if (!row || row->width > longest || row->height > longest) return;
  width_ = row->width;
  height_ = row->height;
  lines_ = {row->shape_line_1, row->shape_line_2, row->shape_line_3, row->shape_line_4, row->shape_line_5};
  // A box without a single filled cell would collide with nothing and fit anywhere; back at width
  // 0, isInner refuses it.
  if (cells().empty()) *this = {};
}

BlockShape BlockShape::of(const gdTable& tables, std::uint16_t skillblock_id) {
  const auto* block = tables.SkillBlock.Item(skillblock_id);
  return BlockShape(block ? tables.SkillBlockShape.Item(block->skill_block_shape_id) : nullptr);
}

bool BlockShape::has(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
  // The leftmost cell is bit 4. For a line of 20, binary 10100, x = 0 and x = 2 are filled and x =
  // 1 is not.
  return lines_[static_cast<std::size_t>(y)] >> (longest - 1 - x) & 1;
}

std::vector<BoardCell> BlockShape::cells() const {
  std::vector<BoardCell> all;
  for (int y = 0; y < height_; ++y)
    for (int x = 0; x < width_; ++x)
      if (has(x, y)) all.push_back({x, y});
  return all;
}

AuraBoard::AuraBoard(int width, int height)
    : width_(width), height_(height), cells_(static_cast<std::size_t>(width * height)) {}

std::size_t AuraBoard::indexOf(BoardCell corner, BoardCell cell) const {
  // On a board 5 wide, corner (1, 2) and cell (2, 1) give (2 + 1) * 5 + 1 + 2 = 18.
  return static_cast<std::size_t>((corner.y + cell.y) * width_ + corner.x + cell.x);
}

bool AuraBoard::isInner(const BlockShape& shape, BoardCell at) const {
  return shape.width() > 0 && at.x >= 0 && at.y >= 0 && at.x + shape.width() <= width_ &&
         at.y + shape.height() <= height_;
}

std::vector<AuraBoard::Id> AuraBoard::collision(Id block, const BlockShape& shape, BoardCell at) const {
  if (!isInner(shape, at)) return {block};
  std::vector<Id> others;
  for (const BoardCell cell : shape.cells())
    if (const Id other = cells_[indexOf(at, cell)];
        other && other != block && !std::ranges::count(others, other))
      others.push_back(other);
  return others;
}

bool AuraBoard::fits(Id block, const BlockShape& shape, BoardCell at) const {
  return collision(block, shape, at).empty();
}

std::optional<BoardCell> AuraBoard::firstFit(const BlockShape& shape) const {
  // Id 0 matches no block, so each covered cell counts as taken.
  for (int y = 0; y < height_; ++y)
    for (int x = 0; x < width_; ++x)
      if (fits(0, shape, {x, y})) return BoardCell{x, y};
  return {};
}

std::vector<AuraBoard::Id> AuraBoard::set(Id block, const BlockShape& shape, BoardCell at) {
  // Must be asked before anything is removed, or the blocks underneath would no longer be found.
  const std::vector<Id> pushedOff = collision(block, shape, at);
  if (!isInner(shape, at)) return pushedOff;
  // Frees the old place first; a moved block would otherwise cover both.
  remove(block);
  for (const Id other : pushedOff) remove(other);
  for (const BoardCell cell : shape.cells()) cells_[indexOf(at, cell)] = block;
  return pushedOff;
}

void AuraBoard::remove(Id block) { std::ranges::replace(cells_, block, Id{}); }

}  // namespace rules
