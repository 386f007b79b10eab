#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// The missions of a stage.
struct M_MissionRow {
  std::uint16_t mission_id = 0, mission_stage_id = 0;
  std::uint8_t mission_num = 0;
  std::int8_t last_mission_flag = 0;
  std::uint8_t wave = 0, play_index = 0, play_index_hard = 0;
  std::uint32_t add_stamina = 0, need_bp = 0;
  std::uint16_t turn = 0, normal_assessment_id = 0, hard_assessment_id = 0;
  std::uint32_t background = 0, skillset_id = 0;
  LangText name, description, skill_description;
  Date disp_op_date, disp_ed_date;
  std::string webview_url;
  Date op_date, ed_date;
  RECORD(M_MissionRow, mission_id, mission_stage_id, mission_num, last_mission_flag, wave, play_index,
         play_index_hard, add_stamina, need_bp, turn, normal_assessment_id, hard_assessment_id, background,
         skillset_id, name, description, skill_description, disp_op_date, disp_ed_date, webview_url, op_date,
         ed_date)
};

struct M_Mission : BaseTable<M_MissionRow> {
  M_Mission() : BaseTable("a58b3ec31b18150f0194e90ff2eeaec0", 31) {}
};

}  // namespace Table
