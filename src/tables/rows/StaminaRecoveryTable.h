/*
 * Defines the steps of stamina recovery as ranges of points with a time.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Steps in which stamina comes back.
struct StaminaRecoveryTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t group_id = 0;
  std::int8_t type = 0;
  std::int32_t lower_pt = 0, upper_pt = 0;
  // Two signed bytes, so the longest time that fits is 32767.
  std::int16_t recovery_time = 0;
  RECORD(StaminaRecoveryTableRow, key, dl_flag, group_id, type, lower_pt, upper_pt, recovery_time)
};

struct StaminaRecoveryTable : BaseTable<StaminaRecoveryTableRow> {
  // The 20 is 4 × 4 + 2 + 2 × 1 bytes.
  StaminaRecoveryTable() : BaseTable("1a1432d23592bdbf2f5982acb365b8ee", 20) {}
};

}  // namespace Table
