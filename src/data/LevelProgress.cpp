/*
 * Divides the experience gained since a level's total by the distance to the next total.
 */
#include "data/LevelProgress.h"

#include <algorithm>

#include "rules/Growth.h"
#include "tables/gdTable.h"

float levelProgress(int lv_type, int lv, std::uint64_t exp) {
  const gdTable& tables = *gdTable::Instance();
  const auto *from = rules::levelRow(tables, lv_type, lv), *to = rules::levelRow(tables, lv_type, lv + 1);
  if (!from || !to || to->total_exp <= from->total_exp) return 1;
  // As a double, experience below the level's total becomes negative and is clamped to 0.
  const double way = static_cast<double>(exp) - from->total_exp;
  return static_cast<float>(std::clamp(way / (to->total_exp - from->total_exp), 0., 1.));
}
