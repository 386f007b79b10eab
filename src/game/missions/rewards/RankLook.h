#pragma once
#include <cstdint>
#include <iterator>

// The sprites of a clear rank (EMissionClearRank): its letter stands on its frame.
struct RankLook {
  const char *letter, *frame;

  static RankLook of(std::uint32_t rank) {
    constexpr RankLook all[] = {
        {"guild_rank_none", "guild_rank_waku_01"},   {"guild_rank_font_d", "guild_rank_waku_01"},
        {"guild_rank_font_c", "guild_rank_waku_00"}, {"guild_rank_font_b", "guild_rank_waku_00"},
        {"guild_rank_font_a", "guild_rank_waku_00"}, {"guild_rank_font_s", "guild_rank_waku_02"}};
    return all[rank < std::size(all) ? rank : 1];  // an unknown one looks like D
  }
};
