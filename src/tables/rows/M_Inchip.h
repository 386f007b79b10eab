#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Chips that fit into the slots of skill blocks.
struct M_InchipRow {
  std::uint16_t inchip_id = 0;
  std::uint8_t rarity = 0;
  std::int16_t lv_max = 0;
  std::uint8_t lv_type = 0, lv_param_skillblock_type = 0;
  std::uint32_t btl_power = 0;
  std::uint16_t turn = 0;
  std::uint32_t need_mop = 0;
  std::int8_t slot_type = 0;
  std::uint32_t effect_id = 0, unique_exp = 0;
  std::int32_t sell_price = 0;
  std::uint32_t icon = 0;
  std::int8_t library_exclusion_flag = 0;
  LangText name, description;
  RECORD(M_InchipRow, inchip_id, rarity, lv_max, lv_type, lv_param_skillblock_type, btl_power, turn, need_mop,
         slot_type, effect_id, unique_exp, sell_price, icon, library_exclusion_flag, name, description)
};

struct M_Inchip : BaseTable<M_InchipRow> {
  M_Inchip() : BaseTable("4836efbb34b82cdb777940e3de09675f", 35) {}
};

}  // namespace Table
