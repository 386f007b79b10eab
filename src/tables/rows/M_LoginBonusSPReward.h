#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The rewards of a special login campaign, by the count of logins.
struct M_LoginBonusSPRewardRow {
  std::uint16_t sp_loginbonus_reward_id = 0, sp_loginbonus_id = 0, login_cnt = 0;
  std::uint8_t type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_LoginBonusSPRewardRow, sp_loginbonus_reward_id, sp_loginbonus_id, login_cnt, type, value, num,
         param_lv, param_awake, param_friendly, param_rank, box_message)
};

struct M_LoginBonusSPReward : BaseTable<M_LoginBonusSPRewardRow> {
  M_LoginBonusSPReward() : BaseTable("14fa3ec5fda74cbfe64a8e708658355c", 22) {}
};

}  // namespace Table
