#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Kinds of teams that a skill can aim at.
struct M_TeamTargetRow {
  std::uint16_t id = 0;
  std::uint32_t value = 0;
  std::string description;
  RECORD(M_TeamTargetRow, id, value, description)
};

struct M_TeamTarget : BaseTable<M_TeamTargetRow> {
  M_TeamTarget() : BaseTable("f2dbebfb7659d5f5af8b73d4cfcd088c", 6) {}
};

}  // namespace Table
