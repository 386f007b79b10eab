/*
 * Defines the rows for music and jingles, naming a sheet and a sound in it.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Music and jingles.
struct SoundBGMTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::string sheet, name;
  RECORD(SoundBGMTableRow, key, dl_flag, sheet, name)
};

struct SoundBGMTable : BaseTable<SoundBGMTableRow> {
  // The 5 is 4 + 1 bytes, without the strings.
  SoundBGMTable() : BaseTable("acfb541c97f2de692ab79f96c9c25931", 5) {}
};

}  // namespace Table
