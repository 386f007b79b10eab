#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The pages of the tutorials that are dialogs.
struct TutorialDialogTableRow {
  std::uint16_t tutorial_dialog_table_id = 0, dialog_id = 0;
  std::uint8_t sort_no = 0;
  std::uint32_t res_id = 0;
  std::int32_t title_id = 0;
  RECORD(TutorialDialogTableRow, tutorial_dialog_table_id, dialog_id, sort_no, res_id, title_id)
};

struct TutorialDialogTable : BaseTable<TutorialDialogTableRow> {
  TutorialDialogTable() : BaseTable("c19eb85bbcef1bbf30620bdda0c3f655", 13) {}
};

}  // namespace Table
