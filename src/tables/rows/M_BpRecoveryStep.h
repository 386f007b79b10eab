/*
 * Declares a row with a group id, a lower and upper bound, a time and two dates. The 16 equals 2 +
 * 2 + 3 * 4 bytes, without the dates.
 */
#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Steps in which battle points come back.
struct M_BpRecoveryStepRow {
  std::uint16_t bp_recovery_step_id = 0, bp_recovery_step_grp_id = 0;
  std::uint32_t bp_lower = 0, bp_upper = 0, recovery_time = 0;
  Date op_date, ed_date;
  RECORD(M_BpRecoveryStepRow, bp_recovery_step_id, bp_recovery_step_grp_id, bp_lower, bp_upper, recovery_time,
         op_date, ed_date)
};

struct M_BpRecoveryStep : BaseTable<M_BpRecoveryStepRow> {
  M_BpRecoveryStep() : BaseTable("5a1f7b55dc963c30790277bed156508f", 16) {}
};

}  // namespace Table
