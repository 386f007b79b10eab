/*
 * Declares a row of one key, seven small numbers and five texts, with its table. The 11 equals 4 +
 * 7 bytes for the numbers alone; the LangText fields don't count in it.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Texts and buttons of the normal dialogs.
struct DialogDataTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0, display_caption = 0, mode = 0, left_col = 0, center_col = 0, right_col = 0,
              close_mode = 0;
  LangText text, caption, left_label, center_label, right_label;
  RECORD(DialogDataTableRow, key, dl_flag, display_caption, mode, left_col, center_col, right_col, close_mode,
         text, caption, left_label, center_label, right_label)
};

struct DialogDataTable : BaseTable<DialogDataTableRow> {
  DialogDataTable() : BaseTable("82b6691d9bf29aced86ff5f2a8ad34f8", 11) {}
};

}  // namespace Table
