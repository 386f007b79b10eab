/*
 * Defines the rows for quiz voices, with a numeric cue_id beside the names.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Voices of the quiz.
struct SoundQuizTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t cue_id = 0;
  std::string sheet, name;
  RECORD(SoundQuizTableRow, key, dl_flag, cue_id, sheet, name)
};

struct SoundQuizTable : BaseTable<SoundQuizTableRow> {
  // The 9 is 2 × 4 + 1 bytes, without the strings.
  SoundQuizTable() : BaseTable("34e36f16284f4ae0d10c5f8a47ffccc3", 9) {}
};

}  // namespace Table
