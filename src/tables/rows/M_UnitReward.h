/*
 * Defines the reward rows of characters.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What a character gives for friendship and awakening.
struct M_UnitRewardRow {
  std::uint16_t unit_reward_id = 0;
  // Four bytes, while unit_id in M_UnitRow has two: compare at the wider size, since a cast down
  // would turn 65537 into 1.
  std::uint32_t unit_id = 0;
  std::uint8_t category = 0, type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_UnitRewardRow, unit_reward_id, unit_id, category, type, value, num, param_lv, param_awake,
         param_friendly, param_rank, box_message)
};

struct M_UnitReward : BaseTable<M_UnitRewardRow> {
  // The 23 is 3 × 4 + 4 × 2 + 3 × 1 bytes, without box_message.
  M_UnitReward() : BaseTable("054ffcdc1983be91332dbea41d8befc0", 23) {}
};

}  // namespace Table
