#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// When the purchases of an item for diamonds are counted anew.
struct M_ResetBuyCntDiaRow {
  std::uint16_t reset_buy_cnt_dia_id = 0;
  std::int8_t dl_flag = 0;
  std::uint16_t shop_item_dia_id = 0;
  Date reset_date;
  RECORD(M_ResetBuyCntDiaRow, reset_buy_cnt_dia_id, dl_flag, shop_item_dia_id, reset_date)
};

struct M_ResetBuyCntDia : BaseTable<M_ResetBuyCntDiaRow> {
  M_ResetBuyCntDia() : BaseTable("1b0890693e431011e01aa8da5e7c3b5e", 5) {}
};

}  // namespace Table
