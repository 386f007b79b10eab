#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When the purchases of an item for coins are counted anew.
struct M_ResetBuyCntCoinRow {
  std::uint16_t reset_buy_cnt_coin_id = 0;
  std::int8_t dl_flag = 0;
  std::uint16_t shop_item_coin_id = 0;
  Date reset_date;
  RECORD(M_ResetBuyCntCoinRow, reset_buy_cnt_coin_id, dl_flag, shop_item_coin_id, reset_date)
};

struct M_ResetBuyCntCoin : BaseTable<M_ResetBuyCntCoinRow> {
  M_ResetBuyCntCoin() : BaseTable("35df2feda63f4ddcb813d73c8819e0bd", 5) {}
};

}  // namespace Table
