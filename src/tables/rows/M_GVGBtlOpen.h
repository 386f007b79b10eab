#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When guild battles are open.
struct M_GVGBtlOpenRow {
  std::uint16_t gvg_btl_open_id = 0;
  std::uint8_t btl_grp = 0;
  Date date;
  RECORD(M_GVGBtlOpenRow, gvg_btl_open_id, btl_grp, date)
};

struct M_GVGBtlOpen : BaseTable<M_GVGBtlOpenRow> {
  M_GVGBtlOpen() : BaseTable("9c8b61934f2bdec9c05b3c09e5d95648", 3) {}
};

}  // namespace Table
