#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

class gdTable;
namespace Table {
struct M_SkillBlockShapeRow;
}

// Where skill blocks can lie on an aura memory. The screens and the server both ask here.
//
//   rules::AuraBoard board(5, 5);
//   const auto shape = rules::BlockShape::of(tables, skillblock_id);
//   if (const auto cell = board.firstFit(shape)) board.set(skillblock_id, shape, *cell);
namespace rules {

// Counted from the top left corner.
struct BoardCell {
  int x = 0, y = 0;
  friend bool operator==(BoardCell, BoardCell) = default;
};

// The cells of a block. One whose row is missing or too large has none, and fits nowhere.
class BlockShape {
 public:
  static constexpr int longest = 5;

  BlockShape() = default;
  explicit BlockShape(const Table::M_SkillBlockShapeRow* row);
  static BlockShape of(const gdTable& tables, std::uint16_t skillblock_id);

  int width() const { return width_; }
  int height() const { return height_; }
  bool has(int x, int y) const;
  std::vector<BoardCell> cells() const;  // row by row

 private:
  int width_ = 0, height_ = 0;
  std::array<std::uint8_t, longest> lines_{};
};

// Which block covers each cell. A block lies at the top left corner of the box around it.
class AuraBoard {
 public:
  using Id = std::uint16_t;

  AuraBoard(int width = 0, int height = 0);

  bool isInner(const BlockShape& shape, BoardCell at) const;  // with its whole box
  // On the board, and on no block but itself.
  bool fits(Id block, const BlockShape& shape, BoardCell at) const;
  std::optional<BoardCell> firstFit(
      const BlockShape& shape) const;  // the topmost place, and there the leftmost

  // Lays or moves a block, and says which others it has pushed off. One that would stick out stays where it
  // was, and is itself the answer.
  std::vector<Id> set(Id block, const BlockShape& shape, BoardCell at);
  void remove(Id block);

 private:
  std::vector<Id> collision(Id block, const BlockShape& shape, BoardCell at) const;
  std::size_t indexOf(BoardCell corner, BoardCell cell) const;

  int width_, height_;
  std::vector<Id> cells_;  // 0: free
};

}  // namespace rules
