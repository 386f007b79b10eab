/*
 * Defines the rows for sound effects, which also carry a group number.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Sound effects.
struct SoundSETableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t group_id = 0;
  std::string sheet, name;
  RECORD(SoundSETableRow, key, dl_flag, group_id, sheet, name)
};

struct SoundSETable : BaseTable<SoundSETableRow> {
  // The 9 is 2 × 4 + 1 bytes, without the strings.
  SoundSETable() : BaseTable("7ec4e5b1b7133bbc9a672c5667857616", 9) {}
};

}  // namespace Table
