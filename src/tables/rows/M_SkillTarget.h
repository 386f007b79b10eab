/*
 * Defines target rules as one flat row: a team, then type and value pairs.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// How a skill finds its targets: a team, then up to eight filters.
struct M_SkillTargetRow {
  // Two bytes, while tgt_id in M_SkillSetRow has four; a cast of that number to this width would
  // turn 65537 into 1.
  std::uint16_t id = 0;
  // From tgt_type1 on, types and values alternate, and RECORD keeps that order. A pair left unset
  // is 0 and 0.
  std::uint8_t tgt_team = 0, tgt_type1 = 0;
  std::uint32_t value1 = 0;
  std::uint8_t tgt_type2 = 0;
  std::uint32_t value2 = 0;
  std::uint8_t tgt_type3 = 0;
  std::uint32_t value3 = 0;
  std::uint8_t tgt_type4 = 0;
  std::uint32_t value4 = 0;
  std::uint8_t tgt_type5 = 0;
  std::uint32_t value5 = 0;
  std::uint8_t tgt_type6 = 0;
  std::uint32_t value6 = 0;
  std::uint8_t tgt_type7 = 0;
  std::uint32_t value7 = 0;
  std::uint8_t tgt_type8 = 0;
  std::uint32_t value8 = 0;
  RECORD(M_SkillTargetRow, id, tgt_team, tgt_type1, value1, tgt_type2, value2, tgt_type3, value3, tgt_type4,
         value4, tgt_type5, value5, tgt_type6, value6, tgt_type7, value7, tgt_type8, value8)
};

struct M_SkillTarget : BaseTable<M_SkillTargetRow> {
  // The 43 is 2 + 1 + 8 × (1 + 4) bytes, so one more pair would add 5.
  M_SkillTarget() : BaseTable("834abcfab96cb835bd0624363080972e", 43) {}
};

}  // namespace Table
