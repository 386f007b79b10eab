/*
 * Spreads one amount over successive ranks and plays them in turn. StartCount() makes one CCountUp
 * per rank, each starting when the one before it ends; UpdateCount() then drives the first
 * unfinished one, and SetFinalForm() jumps through the rest.
 */
#include "app/CCountController.h"

#include <algorithm>

void CCountController::StartCount(std::uint64_t UpCount, const GetMax& countMax, float playTime,
                                  std::uint64_t startCount) {
  std::uint64_t remaining = UpCount, start = startCount;
  for (;;) {
    const std::uint64_t max = countMax(static_cast<std::uint32_t>(ranks_.size()));
    if (max == 0) break;
    // Taken before start is cut to max, so a start beyond the maximum carries its surplus on: 120
    // + 10 at a maximum of 100 leaves 30 for the next rank.
    const std::uint64_t total = start + remaining;
    const bool fills = total >= max;
    start = std::min(start, max);
    ranks_.push_back({{.StartCount = start, .Count = fills ? max - start : remaining}, max});
    if (!fills) break;
    start = 0;
    remaining = total - max;
  }
  const float share = playTime / static_cast<float>(ranks_.size());
  for (std::size_t i = 0; i < ranks_.size(); ++i) {
    ranks_[i].count.PeriodTime = share;
    ranks_[i].count.SetStartTime(static_cast<float>(i) * share);
  }
}

void CCountController::UpdateCount() {
  if (IsFinish) return;
  // The end is noticed one call after the last rank finishes, so its final value can still be
  // shown.
  const auto rank = std::ranges::find(ranks_, false, [](auto& one) { return one.count.IsFinish; });
  if (rank == ranks_.end()) {
    IsFinish = true;
    return;
  }
  show(*rank, rank->count.GetCount());
  if (NowCount == NowMax && fullCharge_) fullCharge_();
  if (rank->count.IsFinish) moveOn(*rank);
}

void CCountController::SetFinalForm() {
  if (IsFinish) return;
  for (Rank& rank : ranks_) {
    if (rank.count.IsFinish) continue;
    rank.count.IsFinish = true;
    show(rank, rank.count.GetCountAll());
    moveOn(rank);
  }
  IsFinish = true;
}

void CCountController::show(Rank& rank, std::uint64_t count) {
  NowCount = count;
  NowMax = rank.max;
}

// Compares addresses, so it needs the element of ranks_ itself, not a copy.
void CCountController::moveOn(const Rank& rank) {
  if (&rank != &ranks_.back() && rankUp_) rankUp_();
}
