#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Effects over the screens. Keys run from 0.
struct EffUiTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::uint32_t resID = 0;
  float scale = 0;
  RECORD(EffUiTableRow, key, dl_flag, resID, scale)
};

struct EffUiTable : BaseTable<EffUiTableRow> {
  EffUiTable() : BaseTable("20905907057854e3329a7653002b83ad", 13) {}
};

}  // namespace Table
