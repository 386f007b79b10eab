#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Switches of the sort dialogs.
struct M_FilterRow {
  std::uint16_t filter_id = 0;
  std::uint8_t type = 0;
  std::uint16_t sort_no = 0;
  std::uint32_t resource = 0, filter = 0;
  LangText disp_text;
  std::string sprite, color_code_on, color_code_off;
  Date op_date, ed_date;
  RECORD(M_FilterRow, filter_id, type, sort_no, resource, filter, disp_text, sprite, color_code_on,
         color_code_off, op_date, ed_date)
};

struct M_Filter : BaseTable<M_FilterRow> {
  M_Filter() : BaseTable("6665d8c60e04cc57b6037d7c1063a9c2", 13) {}
};

}  // namespace Table
