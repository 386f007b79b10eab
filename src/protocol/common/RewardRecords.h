/*
 * Describes a reward by kind, value and number, and lets mission treasures and class rewards
 * inherit that description and add their own keys.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

struct bsNetResCommonReward {
  std::uint8_t type = 0;  // RewardCategory
  std::uint32_t value = 0;
  std::uint32_t num = 0;  // how many are given
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  RECORD(bsNetResCommonReward, type, value, num, param_lv, param_awake, param_friendly, param_rank)
};

// Can be passed wherever a reward is taken by reference; a copy into a plain bsNetResCommonReward
// loses the ids and the wave.
struct bsNetResCommonMissionTreasure : bsNetResCommonReward {
  std::uint32_t mission_treasure_id = 0, result_reward_grp_id = 0;
  std::uint8_t wave = 0;
  RECORD_EXTENDS(bsNetResCommonMissionTreasure, bsNetResCommonReward, mission_treasure_id,
                 result_reward_grp_id, wave)
};

struct bsNetResCommonGvGClassReward : bsNetResCommonReward {
  std::uint8_t category = 0;
  RECORD_EXTENDS(bsNetResCommonGvGClassReward, bsNetResCommonReward, category)
};
