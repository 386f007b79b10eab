#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// The daily login bonus.
struct M_LoginBonusRow {
  std::uint16_t loginbonus_id = 0;
  std::uint8_t num = 0;
  LangText box_message;
  Date op_date, ed_date;
  RECORD(M_LoginBonusRow, loginbonus_id, num, box_message, op_date, ed_date)
};

struct M_LoginBonus : BaseTable<M_LoginBonusRow> {
  M_LoginBonus() : BaseTable("23be4cf38f1cff8f7df3503240ce4c2b", 3) {}
};

}  // namespace Table
