#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Experience for each level of everything that has levels.
struct M_LvRow {
  std::uint16_t lv_id = 0;
  std::uint8_t lv_type = 0, lv = 0;
  std::uint32_t need_exp = 0, total_exp = 0;
  RECORD(M_LvRow, lv_id, lv_type, lv, need_exp, total_exp)
};

struct M_Lv : BaseTable<M_LvRow> {
  M_Lv() : BaseTable("f5afeb205b28cf642016a297a80bebc1", 12) {}
};

}  // namespace Table
