#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Materials, recovery items and, as rows 1 to 4, the currencies.
struct M_ItemRow {
  std::uint16_t item_id = 0;
  std::uint32_t icon = 0;
  std::uint8_t category = 0, growth_type = 0;
  std::uint32_t param = 0, sell_price = 0;
  std::int8_t sale_not_flag = 0, library_exclusion_flag = 0;
  std::uint16_t sort_no = 0;
  LangText name, description;
  Date use_op_date, use_ed_date;
  RECORD(M_ItemRow, item_id, icon, category, growth_type, param, sell_price, sale_not_flag,
         library_exclusion_flag, sort_no, name, description, use_op_date, use_ed_date)
};

struct M_Item : BaseTable<M_ItemRow> {
  M_Item() : BaseTable("f85197a6c3b61df071aa59107bb20ae4", 20) {}
};

}  // namespace Table
