#pragma once
#include <array>
#include <cstdint>

#include "engine/task/Task.h"

struct gdAvatar;

// The steps that the player means to buy for an avatar's six stats, or for its six Qel levels.
//
//   GrowthPlan plan(GrowthPlan::Qel, avatar);
//   plan.raise(2);
//   if (co_await plan.commit()) …
class GrowthPlan {
 public:
  enum Kind { Stats, Qel };
  static constexpr int RowCount = 6;  // in the order of the screens
  struct Row {
    int start = 0, planned = 0;
    int grade = 0;  // eM_AvatarQelTypePointType
    int value() const { return start + planned; }
    bool grows() const { return grade != 0; }
  };

  GrowthPlan() = default;  // of no avatar: nothing grows
  GrowthPlan(Kind kind, const gdAvatar& avatar);

  bool hasAvatar() const { return avatar_no_ != 0; }
  const Row& operator[](int row) const { return rows_[row]; }
  std::int64_t pointsLeft() const { return points_; }
  bool isEmpty() const;

  std::uint32_t nextPrice(int row) const;
  bool canRaise(int row) const;
  // Whether there was such a step.
  bool raise(int row);
  bool lower(int row);
  void reset();

  Task<bool> commit() const;  // whether the server has taken it

 private:
  Kind kind_ = Stats;
  std::uint8_t avatar_no_ = 0;
  int curve_ = -1;  // of prices
  std::int64_t points_ = 0;
  std::array<Row, RowCount> rows_;
};
