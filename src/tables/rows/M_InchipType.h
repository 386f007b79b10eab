#pragma once
#include "tables/BaseTable.h"

namespace Table {

// How each kind of chip slot looks.
struct M_InchipTypeRow {
  std::uint16_t inchip_type_id = 0;
  std::string type_color;
  LangText type_str;
  RECORD(M_InchipTypeRow, inchip_type_id, type_color, type_str)
};

struct M_InchipType : BaseTable<M_InchipTypeRow> {
  M_InchipType() : BaseTable("b8a7e64da33b1bd599c30e87aa6948b2", 2) {}
};

}  // namespace Table
