#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When the purchases of a card pack are counted anew.
struct M_ResetBuyCntCardRow {
  std::uint16_t reset_buy_cnt_card_id = 0;
  std::int8_t dl_flag = 0;
  std::uint16_t shop_card_id = 0;
  Date reset_date;
  RECORD(M_ResetBuyCntCardRow, reset_buy_cnt_card_id, dl_flag, shop_card_id, reset_date)
};

struct M_ResetBuyCntCard : BaseTable<M_ResetBuyCntCardRow> {
  M_ResetBuyCntCard() : BaseTable("a8aeb7308fff17c6a6a43d6b33913c16", 5) {}
};

}  // namespace Table
