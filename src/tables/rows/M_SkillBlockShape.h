#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The cells of each piece: a row of the shape is a number with one bit a cell.
struct M_SkillBlockShapeRow {
  std::uint16_t skill_block_shape_id = 0;
  std::uint8_t shape_line_1 = 0, shape_line_2 = 0, shape_line_3 = 0, shape_line_4 = 0, shape_line_5 = 0,
               width = 0, height = 0;
  RECORD(M_SkillBlockShapeRow, skill_block_shape_id, shape_line_1, shape_line_2, shape_line_3, shape_line_4,
         shape_line_5, width, height)
};

struct M_SkillBlockShape : BaseTable<M_SkillBlockShapeRow> {
  M_SkillBlockShape() : BaseTable("d15a08d1ef287656e8848ac93634121a", 9) {}
};

}  // namespace Table
