#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Cue sheets with their files.
struct M_SoundRow {
  std::uint16_t sound_id = 0;
  std::uint32_t acb = 0, awb = 0;
  std::string sheet;
  RECORD(M_SoundRow, sound_id, acb, awb, sheet)
};

struct M_Sound : BaseTable<M_SoundRow> {
  M_Sound() : BaseTable("5cd4c4f8e6463fe76d261e02875952b4", 10) {}
};

}  // namespace Table
