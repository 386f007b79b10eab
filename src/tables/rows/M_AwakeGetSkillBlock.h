#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Skill blocks that a character gives when it awakens.
struct M_AwakeGetSkillBlockRow {
  std::uint16_t aw_get_skillblock_id = 0, unit_id = 0;
  std::uint8_t awake_cnt = 0;
  std::uint16_t skillblock_id = 0;
  std::uint8_t get_num = 0;
  std::uint16_t get_rate = 0;
  RECORD(M_AwakeGetSkillBlockRow, aw_get_skillblock_id, unit_id, awake_cnt, skillblock_id, get_num, get_rate)
};

struct M_AwakeGetSkillBlock : BaseTable<M_AwakeGetSkillBlockRow> {
  M_AwakeGetSkillBlock() : BaseTable("95ebf77a3814519e59f93d77bda73993", 10) {}
};

}  // namespace Table
