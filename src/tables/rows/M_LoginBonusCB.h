#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Campaigns for players who come back.
struct M_LoginBonusCBRow {
  std::uint16_t cb_loginbonus_id = 0;
  std::uint8_t days = 0;
  Date op_date, ed_date;
  RECORD(M_LoginBonusCBRow, cb_loginbonus_id, days, op_date, ed_date)
};

struct M_LoginBonusCB : BaseTable<M_LoginBonusCBRow> {
  M_LoginBonusCB() : BaseTable("cc0593d9624fefcc57a3246120375dd7", 3) {}
};

}  // namespace Table
