#pragma once
#include <vector>

#include "app/CCountUp.h"

// Counts up through ranks: what overflows one rank's gauge fills the next. One controller serves one count.
class CCountController {
 public:
  using RankUp = std::function<void()>;
  using FullCharge = std::function<void()>;
  using GetMax =
      std::function<std::uint64_t(std::uint32_t rank)>;  // 0 is the first rank; 0 when there is none

  std::uint64_t NowCount = 0, NowMax = 0;  // to show
  bool IsFinish = false;

  void SetRankUpCallback(RankUp callback) { rankUp_ = std::move(callback); }  // on to the next rank
  void SetFullChargeCallback(FullCharge callback) { fullCharge_ = std::move(callback); }  // the gauge is full
  void StartCount(std::uint64_t UpCount, const GetMax& countMax, float playTime, std::uint64_t startCount);
  void UpdateCount();   // once a frame
  void SetFinalForm();  // to the end at once, with a rank-up for each rank on the way

 private:
  struct Rank {
    CCountUp count;
    std::uint64_t max;
  };
  void show(Rank& rank, std::uint64_t count);
  void moveOn(const Rank& rank);

  std::vector<Rank> ranks_;
  RankUp rankUp_;
  FullCharge fullCharge_;
};
