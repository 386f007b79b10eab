#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Battle effects with their numbers.
struct M_EffectContentRow {
  std::uint32_t id = 0, effect_type = 0;
  std::uint8_t atk_attr = 0, atk_calc_type = 0, def_calc_type = 0;
  std::int32_t param1 = 0, param2 = 0, param3 = 0, param4 = 0, param5 = 0, param6 = 0, param7 = 0, param8 = 0;
  std::string description;
  RECORD(M_EffectContentRow, id, effect_type, atk_attr, atk_calc_type, def_calc_type, param1, param2, param3,
         param4, param5, param6, param7, param8, description)
};

struct M_EffectContent : BaseTable<M_EffectContentRow> {
  M_EffectContent() : BaseTable("032647627923368754af9022d63fd543", 43) {}
};

}  // namespace Table
