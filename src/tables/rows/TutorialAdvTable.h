#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The scripts of the tutorials that are told as a story.
struct TutorialAdvTableRow {
  std::uint16_t tutorial_adv_table_id = 0, id = 0;
  std::uint32_t res_id = 0;
  RECORD(TutorialAdvTableRow, tutorial_adv_table_id, id, res_id)
};

struct TutorialAdvTable : BaseTable<TutorialAdvTableRow> {
  TutorialAdvTable() : BaseTable("fbf9c38cdd4ac629b0b145abce006b85", 8) {}
};

}  // namespace Table
