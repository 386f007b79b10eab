#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The rewards of a campaign for players who come back, by the count of logins.
struct M_LoginBonusCBRewardRow {
  std::uint16_t cb_loginbonus_reward_id = 0, cb_loginbonus_id = 0, login_cnt = 0;
  std::uint8_t type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_LoginBonusCBRewardRow, cb_loginbonus_reward_id, cb_loginbonus_id, login_cnt, type, value, num,
         param_lv, param_awake, param_friendly, param_rank, box_message)
};

struct M_LoginBonusCBReward : BaseTable<M_LoginBonusCBRewardRow> {
  M_LoginBonusCBReward() : BaseTable("16f77e62d5873a373ae55584a565ac36", 22) {}
};

}  // namespace Table
