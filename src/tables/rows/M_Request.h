/*
 * Defines the job rows, which hold their own weights and carry group numbers for rewards and for
 * the conditions of a great success.
 */
#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// Jobs on which the player sends a character.
struct M_RequestRow {
  std::uint16_t request_id = 0;
  std::uint32_t background = 0, need_second = 0, success_weight = 0, great_success_weight = 0;
  // The same names and widths stand in M_RequestSuccessRow and M_RequestRewardRow, next to those
  // rows' own ids.
  std::uint16_t great_success_condition_grp_id = 0, reward_grp_id = 0;
  std::uint32_t get_exp = 0;
  LangText name, description;
  Date disp_op_date, disp_ed_date, op_date, ed_date;
  RECORD(M_RequestRow, request_id, background, need_second, success_weight, great_success_weight,
         great_success_condition_grp_id, reward_grp_id, get_exp, name, description, disp_op_date,
         disp_ed_date, op_date, ed_date)
};

struct M_Request : BaseTable<M_RequestRow> {
  // The 26 is 5 × 4 + 3 × 2 bytes of integers; texts and dates add nothing.
  M_Request() : BaseTable("2d55647ad390eb22465cc6569f60fa19", 26) {}
};

}  // namespace Table
