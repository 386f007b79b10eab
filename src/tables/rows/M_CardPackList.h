/*
 * Declares a row that puts one card into a pack group with a weight; the 11 equals 2 + 1 + 2 + 2 +
 * 4 bytes.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What the card packs hold.
struct M_CardPackListRow {
  std::uint16_t card_list_id = 0;
  std::int8_t dl_flag = 0;
  std::uint16_t card_pack_grp_id = 0, spcard_id = 0;
  std::uint32_t weight = 0;
  RECORD(M_CardPackListRow, card_list_id, dl_flag, card_pack_grp_id, spcard_id, weight)
};

struct M_CardPackList : BaseTable<M_CardPackListRow> {
  M_CardPackList() : BaseTable("bd7033a923f4645e069db9b2adc47bfa", 11) {}
};

}  // namespace Table
