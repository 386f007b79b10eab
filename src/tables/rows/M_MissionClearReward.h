#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What a mission pays for its rank and for the times it was won.
struct M_MissionClearRewardRow {
  std::uint16_t mission_clear_reward_id = 0, mission_id = 0;
  std::uint8_t category = 0, difficulty = 0, assessment_rank = 0;
  std::uint16_t clear_cnt = 0;
  std::uint8_t type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_MissionClearRewardRow, mission_clear_reward_id, mission_id, category, difficulty, assessment_rank,
         clear_cnt, type, value, num, param_lv, param_awake, param_friendly, param_rank, box_message)
};

struct M_MissionClearReward : BaseTable<M_MissionClearRewardRow> {
  M_MissionClearReward() : BaseTable("805fd52f7468d52d6a2edf48279e19ff", 25) {}
};

}  // namespace Table
