#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The sound of each event of a battle.
struct BattleSETableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t se_id = 0;
  RECORD(BattleSETableRow, key, dl_flag, se_id)
};

struct BattleSETable : BaseTable<BattleSETableRow> {
  BattleSETable() : BaseTable("7fa1e261d15927f7f10daa09406dd5a8", 9) {}
};

}  // namespace Table
