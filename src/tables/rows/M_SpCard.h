/*
 * Defines special cards, which share skillset_id and use_limit_id with the skill pieces of
 * M_SkillBlockRow.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Special cards.
struct M_SpCardRow {
  std::uint16_t spcard_id = 0;
  std::uint8_t rarity = 0;
  std::uint32_t icon = 0, card_res = 0;
  // One byte here, while turn in M_SkillBlockRow and M_UnitRow has two.
  std::uint8_t turn = 0, cmd_type = 0, disp_cmd_type = 0;
  std::uint32_t skillset_id = 0;
  std::int8_t sp_func = 0;
  std::uint16_t use_limit_id = 0;
  std::uint32_t sell_price = 0;
  std::int8_t library_exclusion_flag = 0;
  LangText name, name2, description;
  RECORD(M_SpCardRow, spcard_id, rarity, icon, card_res, turn, cmd_type, disp_cmd_type, skillset_id, sp_func,
         use_limit_id, sell_price, library_exclusion_flag, name, name2, description)
};

struct M_SpCard : BaseTable<M_SpCardRow> {
  // The 26 is 4 × 4 + 2 × 2 + 6 × 1 bytes; the texts do not count.
  M_SpCard() : BaseTable("af88194c5baa53cb2f35453fdd3b9c17", 26) {}
};

}  // namespace Table
