/*
 * Works out levels from a table in which each row holds the total experience its level needs.
 */
#include "data/gdLevel.h"

#include <algorithm>

#include "tables/gdTable.h"

const Table::M_LvRow* gdLevel::Row(int lv_type, int lv) {
  for (const auto& row : gdTable::Instance()->Lv)
    if (row.lv_type == lv_type && row.lv == lv && row.lv_id) return &row;
  return nullptr;
}

float gdLevel::Percentage(int lv_type, int lv, std::uint64_t exp) {
  const auto *from = Row(lv_type, lv), *to = Row(lv_type, lv + 1);
  if (!from || !to || to->total_exp <= from->total_exp) return 1;
  const double way = static_cast<double>(exp) - from->total_exp;
  // With totals of 100 and 300, an exp of 150 gives 50 / 200 = 0.25. The subtraction is done in
  // double, so an exp below 100 turns negative and is clamped to 0.
  return static_cast<float>(std::clamp(way / (to->total_exp - from->total_exp), 0., 1.));
}

int gdLevel::Reached(int lv_type, int lv, int lv_max, std::uint64_t exp) {
  while (lv < lv_max) {
    const auto* next = Row(lv_type, lv + 1);
    if (!next || exp < next->total_exp) break;
    ++lv;
  }
  return lv;
}
