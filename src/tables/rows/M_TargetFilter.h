#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Kinds of filters for a skill's targets.
struct M_TargetFilterRow {
  std::uint16_t id = 0;
  std::uint32_t value = 0;
  std::string description;
  RECORD(M_TargetFilterRow, id, value, description)
};

struct M_TargetFilter : BaseTable<M_TargetFilterRow> {
  M_TargetFilter() : BaseTable("f2dbebfb7659d5f5af8b73d4cfcd088c", 6) {}
};

}  // namespace Table
