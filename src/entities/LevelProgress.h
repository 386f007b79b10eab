#pragma once
#include <cstdint>

// How far so much experience leads from a level to the next on a curve (eID_LvType), from 0 to 1. Without a
// next level it is 1.
float levelProgress(int lv_type, int lv, std::uint64_t exp);

// The player's way from this rank to the next, in experience.
struct RankProgress {
  static constexpr std::uint32_t topRank = 999;

  std::uint64_t now = 0, need = 0;  // `now` is at most `need`; both are 0 where there is no next rank
  float fraction() const { return need ? static_cast<float>(now) / static_cast<float>(need) : 1; }
};
RankProgress rankProgress(std::uint32_t rank, std::uint64_t exp);
