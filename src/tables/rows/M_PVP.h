/*
 * Gives BaseTable the row layout for the arena's periods.
 */
#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Periods of the arena.
struct M_PVPRow {
  std::uint32_t pvp_id = 0;
  std::uint8_t consume_bp = 0;
  Date op_date, ed_date;
  RECORD(M_PVPRow, pvp_id, consume_bp, op_date, ed_date)
};

struct M_PVP : BaseTable<M_PVPRow> {
  // The 5 equals the widths of the integer columns, 4 + 1 bytes; the two dates do not count.
  M_PVP() : BaseTable("5066a056343355be065094b423ea1d96", 5) {}
};

}  // namespace Table
