#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What an enemy can do.
struct M_MissionAISetRow {
  std::uint16_t mission_ai_set_id = 0, ai_grp_id = 0, judge_id = 0;
  RECORD(M_MissionAISetRow, mission_ai_set_id, ai_grp_id, judge_id)
};

struct M_MissionAISet : BaseTable<M_MissionAISetRow> {
  M_MissionAISet() : BaseTable("af33a89ccc3c9e201dea58cf39b57c7b", 6) {}
};

}  // namespace Table
