#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Posts that a guild gives to its members.
struct M_GVGRoleRow {
  std::uint16_t gvg_role_id = 0;
  std::uint32_t icon = 0, skillset_id = 0;
  LangText name, description;
  RECORD(M_GVGRoleRow, gvg_role_id, icon, skillset_id, name, description)
};

struct M_GVGRole : BaseTable<M_GVGRoleRow> {
  M_GVGRole() : BaseTable("ac879951f464a51b3bb9bb58d57fb0fa", 10) {}
};

}  // namespace Table
