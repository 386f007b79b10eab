#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The effects of a skill, with their targets, in their order.
struct M_SkillSetRow {
  std::uint32_t id = 0, skillset_id = 0;
  std::uint16_t inv_order = 0;
  std::uint32_t tgt_id = 0, atk_cnt = 0, effect_id1 = 0, effect_id2 = 0, effect_id3 = 0, effect_id4 = 0,
                effect_id5 = 0, effect_id6 = 0, effect_id7 = 0, effect_id8 = 0;
  RECORD(M_SkillSetRow, id, skillset_id, inv_order, tgt_id, atk_cnt, effect_id1, effect_id2, effect_id3,
         effect_id4, effect_id5, effect_id6, effect_id7, effect_id8)
};

struct M_SkillSet : BaseTable<M_SkillSetRow> {
  M_SkillSet() : BaseTable("274404aece3e8b7523437156f2b0aa4c", 50) {}
};

}  // namespace Table
