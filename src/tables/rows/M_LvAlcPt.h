#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What it costs an avatar to raise a value, in growth points.
struct M_LvAlcPtRow {
  std::uint16_t lv_alc_pt_id = 0;
  std::uint8_t alc_pt_type = 0;
  std::uint16_t val_lower = 0, val_upper = 0;
  std::uint32_t need_pt1 = 0, need_pt2 = 0, need_pt3 = 0, need_pt4 = 0, need_pt5 = 0;
  RECORD(M_LvAlcPtRow, lv_alc_pt_id, alc_pt_type, val_lower, val_upper, need_pt1, need_pt2, need_pt3,
         need_pt4, need_pt5)
};

struct M_LvAlcPt : BaseTable<M_LvAlcPtRow> {
  M_LvAlcPt() : BaseTable("af61ea73f21c00d6043fcc3e07357a72", 27) {}
};

}  // namespace Table
