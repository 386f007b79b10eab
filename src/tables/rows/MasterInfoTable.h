#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The tables that the server refreshes: their names there, as files and here.
struct MasterInfoTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::string server_name, local_name, field_name;
  RECORD(MasterInfoTableRow, key, dl_flag, server_name, local_name, field_name)
};

struct MasterInfoTable : BaseTable<MasterInfoTableRow> {
  MasterInfoTable() : BaseTable("31dbf3b3627af1603a880f84fd786425", 5) {}
};

}  // namespace Table
