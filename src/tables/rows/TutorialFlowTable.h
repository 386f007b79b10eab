/*
 * Defines tutorial steps, which carry both a dialog number and a story number.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The steps of each tutorial.
struct TutorialFlowTableRow {
  std::uint16_t tutorial_flow_table_id = 0, id = 0;
  std::uint8_t sort_no = 0, type = 0;
  // dialog_id is as wide as its namesake in TutorialDialogTableRow, and adv_id as wide as id in
  // TutorialAdvTableRow.
  std::uint16_t dialog_id = 0, adv_id = 0, already_type = 0;
  // Eight bytes; a 32-bit copy would lose the upper half.
  std::uint64_t already = 0;
  std::int8_t play_version = 0;
  RECORD(TutorialFlowTableRow, tutorial_flow_table_id, id, sort_no, type, dialog_id, adv_id, already_type,
         already, play_version)
};

struct TutorialFlowTable : BaseTable<TutorialFlowTableRow> {
  // The 21 is 8 + 5 × 2 + 3 × 1 bytes.
  TutorialFlowTable() : BaseTable("61ad1687eddcca827b92bc969b98527d", 21) {}
};

}  // namespace Table
