#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What treasure chests hold.
struct M_MissionTreasureRow {
  std::uint32_t mission_treasure_id = 0, result_reward_grp_id = 0, weight = 0;
  std::uint8_t type = 0;
  std::uint32_t value = 0;
  std::uint16_t num = 0, param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_MissionTreasureRow, mission_treasure_id, result_reward_grp_id, weight, type, value, num, param_lv,
         param_awake, param_friendly, param_rank, box_message)
};

struct M_MissionTreasure : BaseTable<M_MissionTreasureRow> {
  M_MissionTreasure() : BaseTable("f3185d2f011bd53595a96041f471053d", 26) {}
};

}  // namespace Table
