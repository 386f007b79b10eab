#pragma once
#include <cstdint>
#include <iterator>

// A clear rank (EMissionClearRank), or a chip's. Its letter stands on its frame. None has no name.
struct RankLook {
  const char *letter, *frame, *name;

  static RankLook of(std::uint32_t rank) {
    constexpr RankLook all[] = {
        {"guild_rank_none", "guild_rank_waku_01", ""},    {"guild_rank_font_d", "guild_rank_waku_01", "D"},
        {"guild_rank_font_c", "guild_rank_waku_00", "C"}, {"guild_rank_font_b", "guild_rank_waku_00", "B"},
        {"guild_rank_font_a", "guild_rank_waku_00", "A"}, {"guild_rank_font_s", "guild_rank_waku_02", "S"}};
    return all[rank < std::size(all) ? rank : 1];  // an unknown one looks like D
  }
};
