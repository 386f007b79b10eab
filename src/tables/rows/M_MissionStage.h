#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// The stages of an area.
struct M_MissionStageRow {
  std::uint16_t mission_stage_id = 0, mission_area_id = 0;
  std::uint8_t stage_num = 0;
  std::int8_t last_stage_flag = 0;
  LangText name, description;
  Date disp_op_date, disp_ed_date, op_date, ed_date;
  RECORD(M_MissionStageRow, mission_stage_id, mission_area_id, stage_num, last_stage_flag, name, description,
         disp_op_date, disp_ed_date, op_date, ed_date)
};

struct M_MissionStage : BaseTable<M_MissionStageRow> {
  M_MissionStage() : BaseTable("e02aaf42140532a9c5b4b580c92c1fd1", 6) {}
};

}  // namespace Table
