#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Campaigns that change a stage for a time.
struct M_MissionStageCampaignRow {
  std::uint16_t mission_stage_campaign_id = 0, mission_stage_id = 0;
  std::uint8_t cost_cut = 0, get_exp_add = 0, get_friendly_add = 0, get_dovin_add = 0;
  std::uint16_t get_treasure_add = 0;
  std::int8_t spcard_ng_flag = 0, continue_ng_flag = 0;
  Date op_date, ed_date;
  RECORD(M_MissionStageCampaignRow, mission_stage_campaign_id, mission_stage_id, cost_cut, get_exp_add,
         get_friendly_add, get_dovin_add, get_treasure_add, spcard_ng_flag, continue_ng_flag, op_date,
         ed_date)
};

struct M_MissionStageCampaign : BaseTable<M_MissionStageCampaignRow> {
  M_MissionStageCampaign() : BaseTable("4ea748e1fdbbe6e64e7095af65dae7e4", 12) {}
};

}  // namespace Table
