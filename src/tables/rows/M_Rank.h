/*
 * Gives BaseTable the row layout for player ranks, with their experience and stamina numbers.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What a player's rank brings.
struct M_RankRow {
  std::uint16_t rank_id = 0, rank = 0;
  std::uint32_t need_exp = 0;
  // Eight bytes against four for need_exp: a total kept in 32 bits would wrap past 4294967295.
  std::uint64_t total_exp = 0;
  std::uint32_t stamina_max = 0;
  std::uint8_t am_length = 0, am_width = 0, a_skillblock_max = 0, p_skillblock_max = 0;
  RECORD(M_RankRow, rank_id, rank, need_exp, total_exp, stamina_max, am_length, am_width, a_skillblock_max,
         p_skillblock_max)
};

struct M_Rank : BaseTable<M_RankRow> {
  // The 24 is the byte sum of the columns: 2 × 2 + 4 + 8 + 4 + 4 × 1.
  M_Rank() : BaseTable("f5ee87e8f3294041bc8ddfc09538903e", 24) {}
};

}  // namespace Table
