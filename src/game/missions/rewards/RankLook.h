#pragma once
#include <algorithm>
#include <cstdint>

// The sprites of a clear rank (EMissionClearRank): its letter stands on its frame.
struct RankLook {
  const char *letter, *frame;

  static RankLook of(std::uint32_t rank) {
    constexpr RankLook all[] = {
        {"guild_rank_none", "guild_rank_waku_01"},   {"guild_rank_font_d", "guild_rank_waku_01"},
        {"guild_rank_font_c", "guild_rank_waku_00"}, {"guild_rank_font_b", "guild_rank_waku_00"},
        {"guild_rank_font_a", "guild_rank_waku_00"}, {"guild_rank_font_s", "guild_rank_waku_02"}};
    return all[std::min<std::uint32_t>(rank, std::size(all) - 1)];
  }
};
