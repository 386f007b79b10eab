#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The game's own texts; their ids are eStringTable.
struct StringTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  LangText strA;
  RECORD(StringTableRow, key, dl_flag, strA)
};

struct StringTable : BaseTable<StringTableRow> {
  StringTable() : BaseTable("659254d8a69ef8776d0749e99bea9171", 5) {}
};

}  // namespace Table
