#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Kinds of battle effects.
struct M_EffectRow {
  std::uint16_t id = 0;
  std::uint32_t value = 0;
  std::uint8_t category = 0, type = 0;
  std::string description;
  RECORD(M_EffectRow, id, value, category, type, description)
};

struct M_Effect : BaseTable<M_EffectRow> {
  M_Effect() : BaseTable("b5fcbb4043d24b19905f2c5c4d9eba8a", 8) {}
};

}  // namespace Table
