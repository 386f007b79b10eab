#pragma once
#include "tables/BaseTable.h"

namespace Table {

// How often the special cards of a group may be used.
struct M_UseLimitRow {
  std::uint16_t use_limit_id = 0;
  std::uint32_t category = 0;
  std::uint16_t use_limit_num = 0;
  RECORD(M_UseLimitRow, use_limit_id, category, use_limit_num)
};

struct M_UseLimit : BaseTable<M_UseLimitRow> {
  M_UseLimit() : BaseTable("a0a193c9c0647280d9f414b49855e1c6", 8) {}
};

}  // namespace Table
