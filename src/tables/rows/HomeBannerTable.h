/*
 * Declares a row of seven numbers and a start and end date, with its table. The 19 equals 4 + 1 +
 * 4 + 1 + 4 + 1 + 4 bytes, without the dates.
 */
#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Banners of the home screen.
struct HomeBannerTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::uint32_t resource_id = 0;
  std::int8_t location = 0;
  std::int32_t order = 0;
  std::int8_t act_type = 0;
  std::int32_t view_id = 0;
  Date start_date, end_date;
  RECORD(HomeBannerTableRow, key, dl_flag, resource_id, location, order, act_type, view_id, start_date,
         end_date)
};

struct HomeBannerTable : BaseTable<HomeBannerTableRow> {
  HomeBannerTable() : BaseTable("323764bf2657366c5fe8e476cb6f9f67", 19) {}
};

}  // namespace Table
