#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Who may enter a stage.
struct M_MissionJoinConditionsRow {
  std::uint16_t mission_join_conditions_id = 0, mission_stage_id = 0;
  std::uint8_t join_condition_type = 0, join_condition_judge_type = 0;
  std::uint32_t judge_value = 0;
  Date op_date, ed_date;
  RECORD(M_MissionJoinConditionsRow, mission_join_conditions_id, mission_stage_id, join_condition_type,
         join_condition_judge_type, judge_value, op_date, ed_date)
};

struct M_MissionJoinConditions : BaseTable<M_MissionJoinConditionsRow> {
  M_MissionJoinConditions() : BaseTable("5714970ab2fed2a210c2162807e08c50", 10) {}
};

}  // namespace Table
