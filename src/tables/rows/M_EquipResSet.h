#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Pictures and models of equipment.
struct M_EquipResSetRow {
  std::uint32_t equip_resource_set_id = 0, icon = 0, parts = 0;
  RECORD(M_EquipResSetRow, equip_resource_set_id, icon, parts)
};

struct M_EquipResSet : BaseTable<M_EquipResSetRow> {
  M_EquipResSet() : BaseTable("836713b298c27e37fc6060809d0b4850", 12) {}
};

}  // namespace Table
