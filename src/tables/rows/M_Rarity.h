/*
 * Gives BaseTable the row layout for rarity grades.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The grades of rarity.
struct M_RarityRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::string text;
  RECORD(M_RarityRow, key, dl_flag, text)
};

struct M_Rarity : BaseTable<M_RarityRow> {
  // The 5 is 4 + 1 bytes for key and dl_flag; text is not counted.
  M_Rarity() : BaseTable("c584266a45b8b6db146018d392f72aa9", 5) {}
};

}  // namespace Table
