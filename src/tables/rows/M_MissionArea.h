#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// The areas of the mission map.
struct M_MissionAreaRow {
  std::uint16_t mission_area_id = 0;
  std::uint8_t type = 0;
  std::uint32_t icon = 0;
  std::int32_t pos_x = 0, pos_y = 0;
  std::uint16_t sort_no = 0;
  LangText name, description;
  std::string url;
  Date disp_op_date, disp_ed_date, op_date, ed_date;
  RECORD(M_MissionAreaRow, mission_area_id, type, icon, pos_x, pos_y, sort_no, name, description, url,
         disp_op_date, disp_ed_date, op_date, ed_date)
};

struct M_MissionArea : BaseTable<M_MissionAreaRow> {
  M_MissionArea() : BaseTable("521f8b7da4b3127c2c48ed20d6233034", 17) {}
};

}  // namespace Table
