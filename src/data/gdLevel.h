#pragma once
#include <cstdint>

#include "tables/M_Lv.h"

// The curves by which things grow: how much experience makes which level. `lv_type` is an eID_LvType.
struct gdLevel {
  static const Table::M_LvRow* Row(int lv_type, int lv);  // null beyond the end
  // How far so much experience leads from a level to the next, from 0 to 1; 1 when there is no next one.
  static float Percentage(int lv_type, int lv, std::uint64_t exp);
  // The level that so much experience leads to, from this one and not beyond the cap.
  static int Reached(int lv_type, int lv, int lv_max, std::uint64_t exp);
};
