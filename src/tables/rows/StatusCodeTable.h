#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What happens on each status code of the server; see eStatusCodeTableBehaviorType.
struct StatusCodeTableRow {
  std::uint16_t key = 0;
  std::int8_t dl_flag = 0, behaviorType = 0;
  std::string msg1;
  LangText msg2;
  RECORD(StatusCodeTableRow, key, dl_flag, behaviorType, msg1, msg2)
};

struct StatusCodeTable : BaseTable<StatusCodeTableRow> {
  StatusCodeTable() : BaseTable("d3429cdb53679877e727d1feddb73d73", 4) {}
};

}  // namespace Table
