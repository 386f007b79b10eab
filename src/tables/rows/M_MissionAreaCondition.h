#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When an area is shown or hidden.
struct M_MissionAreaConditionRow {
  std::uint16_t mission_area_condition_id = 0, mission_area_id = 0;
  std::uint8_t condition_identification = 0, condition_type = 0;
  std::uint32_t condition_value = 0;
  Date op_date, ed_date;
  RECORD(M_MissionAreaConditionRow, mission_area_condition_id, mission_area_id, condition_identification,
         condition_type, condition_value, op_date, ed_date)
};

struct M_MissionAreaCondition : BaseTable<M_MissionAreaConditionRow> {
  M_MissionAreaCondition() : BaseTable("72bb5acb295a01978833fb8b452a6114", 10) {}
};

}  // namespace Table
