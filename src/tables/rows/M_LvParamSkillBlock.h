#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What skill blocks and chips gain by a level.
struct M_LvParamSkillBlockRow {
  std::uint16_t lv_param_skillblock_id = 0;
  std::uint8_t lv_param_skillblock_type = 0;
  std::uint16_t lv_lower = 0, lv_upper = 0;
  std::uint32_t inc_btl_pow = 0;
  std::uint16_t turn = 0;
  std::uint32_t need_mop = 0;
  RECORD(M_LvParamSkillBlockRow, lv_param_skillblock_id, lv_param_skillblock_type, lv_lower, lv_upper,
         inc_btl_pow, turn, need_mop)
};

struct M_LvParamSkillBlock : BaseTable<M_LvParamSkillBlockRow> {
  M_LvParamSkillBlock() : BaseTable("cdef8e31d572be0d1fa42ed67641d1d4", 17) {}
};

}  // namespace Table
