/*
 * Defines the conditions that add weight to a great success, grouped under a number that
 * M_RequestRow also carries.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What raises the chance of a great success.
struct M_RequestSuccessRow {
  std::uint16_t request_success_id = 0, great_success_condition_grp_id = 0;
  std::uint8_t condition_type = 0, request_condition_judge_type = 0;
  // Four bytes, the same width as great_success_weight in M_RequestRow.
  std::uint32_t value = 0, add_weight = 0;
  RECORD(M_RequestSuccessRow, request_success_id, great_success_condition_grp_id, condition_type,
         request_condition_judge_type, value, add_weight)
};

struct M_RequestSuccess : BaseTable<M_RequestSuccessRow> {
  // The 14 is 2 × 4 + 2 × 2 + 2 × 1 bytes.
  M_RequestSuccess() : BaseTable("fd5db6908cad8a487e3f217f5ac6076c", 14) {}
};

}  // namespace Table
