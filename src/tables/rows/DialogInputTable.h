#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Texts and limits of the dialogs in which the player writes.
struct DialogInputTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t char_limit = 0;
  LangText title, explain, default_text;
  RECORD(DialogInputTableRow, key, dl_flag, char_limit, title, explain, default_text)
};

struct DialogInputTable : BaseTable<DialogInputTableRow> {
  DialogInputTable() : BaseTable("01c9fbf4db756dd79b3289c12f04b703", 9) {}
};

}  // namespace Table
