#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Special login campaigns.
struct M_LoginBonusSPRow {
  std::uint16_t sp_loginbonus_id = 0;
  LangText name;
  Date op_date, ed_date;
  RECORD(M_LoginBonusSPRow, sp_loginbonus_id, name, op_date, ed_date)
};

struct M_LoginBonusSP : BaseTable<M_LoginBonusSPRow> {
  M_LoginBonusSP() : BaseTable("cc0acda1fd799e7449fa02bf5845b2b1", 2) {}
};

}  // namespace Table
