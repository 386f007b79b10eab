#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Groups of guild battles.
struct M_GVGBtlGrpRow {
  std::uint16_t gvg_btl_grp_id = 0;
  std::uint8_t btl_grp = 0;
  std::string ng_op_time, ng_ed_time;
  RECORD(M_GVGBtlGrpRow, gvg_btl_grp_id, btl_grp, ng_op_time, ng_ed_time)
};

struct M_GVGBtlGrp : BaseTable<M_GVGBtlGrpRow> {
  M_GVGBtlGrp() : BaseTable("bcee16871bc7af22f495f12a84fcdccd", 3) {}
};

}  // namespace Table
