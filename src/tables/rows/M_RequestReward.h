/*
 * Defines the reward rows of jobs, which share reward_grp_id with M_RequestRow.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What an errand pays.
struct M_RequestRewardRow {
  // The first number is the row's own; match a job by the second, not by request_reward_id.
  std::uint16_t request_reward_id = 0, reward_grp_id = 0;
  std::uint8_t success_type = 0, type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_RequestRewardRow, request_reward_id, reward_grp_id, success_type, type, value, num, param_lv,
         param_awake, param_friendly, param_rank, box_message)
};

struct M_RequestReward : BaseTable<M_RequestRewardRow> {
  // The 21 is 2 × 4 + 5 × 2 + 3 × 1 bytes; box_message is left out of the sum.
  M_RequestReward() : BaseTable("a1c2040b665270aa4aca6c1ca6096dc5", 21) {}
};

}  // namespace Table
