#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When guild rankings are open.
struct M_GVGRankOpenRow {
  std::uint16_t gvg_rank_open_id = 0;
  Date op_date, ed_date;
  RECORD(M_GVGRankOpenRow, gvg_rank_open_id, op_date, ed_date)
};

struct M_GVGRankOpen : BaseTable<M_GVGRankOpenRow> {
  M_GVGRankOpen() : BaseTable("efba98d7991a4fb95e5c88460340af77", 2) {}
};

}  // namespace Table
