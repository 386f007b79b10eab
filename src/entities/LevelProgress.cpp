/*
 * Works out how far experience has come between two neighbouring rows of a level curve or of the
 * ranks.
 */
#include "entities/LevelProgress.h"

#include <algorithm>

#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Rank.h"

float levelProgress(int lv_type, int lv, std::uint64_t exp) {
  const gdTable& tables = *gdTable::Instance();
  const auto *from = rules::levelRow(tables, lv_type, lv), *to = rules::levelRow(tables, lv_type, lv + 1);
  if (!from || !to || to->total_exp <= from->total_exp) return 1;
  // In double the difference may be negative, so experience below the level's start is clamped to
  // 0 rather than wrapping round.
  const double way = static_cast<double>(exp) - from->total_exp;
  return static_cast<float>(std::clamp(way / (to->total_exp - from->total_exp), 0., 1.));
}

RankProgress rankProgress(std::uint32_t rank, std::uint64_t exp) {
  const auto rowOf = [](std::uint32_t wanted) -> const Table::M_RankRow* {
    for (const auto& row : gdTable::Instance()->Rank)
      if (row.rank == wanted) return &row;
    return nullptr;
  };
  const auto *from = rowOf(rank), *to = rank < RankProgress::topRank ? rowOf(rank + 1) : nullptr;
  if (!to) return {};
  // Without a row for the present rank, or with less experience than it starts at, nothing is
  // gained yet.
  const std::uint64_t gained = from && exp > from->total_exp ? exp - from->total_exp : 0;
  return {std::min<std::uint64_t>(gained, to->need_exp), to->need_exp};
}
