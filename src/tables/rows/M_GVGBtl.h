#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Guild battles.
struct M_GVGBtlRow {
  std::uint16_t gvg_btl_id = 0;
  std::uint8_t btl_grp = 0, time_grp = 0;
  std::string enter_start_time, btl_start_time;
  RECORD(M_GVGBtlRow, gvg_btl_id, btl_grp, time_grp, enter_start_time, btl_start_time)
};

struct M_GVGBtl : BaseTable<M_GVGBtlRow> {
  M_GVGBtl() : BaseTable("a127abb051e7c0f83f09e4b4051ef96b", 4) {}
};

}  // namespace Table
