#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Classes of the guild battles.
struct M_GVGClassRow {
  std::uint16_t gvg_class_id = 0;
  std::uint8_t class_id = 0;
  std::uint32_t btl_pow_max = 0, skillset_id = 0;
  std::uint16_t up_rate = 0, down_rate = 0, mission_id = 0;
  LangText name;
  RECORD(M_GVGClassRow, gvg_class_id, class_id, btl_pow_max, skillset_id, up_rate, down_rate, mission_id,
         name)
};

struct M_GVGClass : BaseTable<M_GVGClassRow> {
  M_GVGClass() : BaseTable("af4c11cf1cc374936a10c44d25d71a09", 17) {}
};

}  // namespace Table
