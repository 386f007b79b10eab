#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What avatars and units gain by a level.
struct M_LvParamRow {
  std::uint16_t lv_param_id = 0;
  std::uint8_t lv_param_type = 0;
  std::uint16_t lv_lower = 0, lv_upper = 0;
  std::uint32_t inc_btl_pow = 0, inc_hp = 0, inc_mop = 0, inc_pow = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0,
                inc_sen = 0, inc_men = 0, pt_basic = 0, pt_qel = 0;
  RECORD(M_LvParamRow, lv_param_id, lv_param_type, lv_lower, lv_upper, inc_btl_pow, inc_hp, inc_mop, inc_pow,
         inc_tou, inc_spd, inc_tec, inc_sen, inc_men, pt_basic, pt_qel)
};

struct M_LvParam : BaseTable<M_LvParamRow> {
  M_LvParam() : BaseTable("7ccdf937bf1775ecff9f78faf837bab4", 51) {}
};

}  // namespace Table
