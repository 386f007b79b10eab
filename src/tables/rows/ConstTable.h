/*
 * Declares a row with one whole number per key; the 9 equals its fields' 4 + 1 + 4 bytes.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Single numbers.
struct ConstTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t value = 0;
  RECORD(ConstTableRow, key, dl_flag, value)
};

struct ConstTable : BaseTable<ConstTableRow> {
  ConstTable() : BaseTable("fa5178bcc0f1ee43820d1f908e400fe7", 9) {}
};

}  // namespace Table
