/*
 * Stores the player's achievements in five lists, each keyed by its own id, and finds one of them
 * through their common base.
 */
#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/AchievementRecords.h"

using gdAchievementBase = bsNetResCommonAchievementBase;
// These types add no fields to the received records, but give the store its own names for them.
struct gdAchievementMain : bsNetResCommonAchievementMain {};
struct gdAchievementLimitGrp : bsNetResCommonAchievementLimitGrp {};
struct gdAchievementLimit : bsNetResCommonAchievementLimit {};
struct gdAchievementDailyGrp : bsNetResCommonAchievementDailyGrp {};
struct gdAchievementDaily : bsNetResCommonAchievementDaily {};

struct gdUserDataAchievement {
  gdRecords<gdAchievementMain, &gdAchievementMain::achievement_main_id> Main;
  gdRecords<gdAchievementLimitGrp, &gdAchievementLimitGrp::achievement_limit_grp_id> LimitGrp;
  gdRecords<gdAchievementLimit, &gdAchievementLimit::achievement_limit_id> Limit;
  gdRecords<gdAchievementDailyGrp, &gdAchievementDailyGrp::achievement_daily_grp_id> DailyGrp;
  gdRecords<gdAchievementDaily, &gdAchievementDaily::achievement_daily_id> Daily;

  // By a type of AchievementGetRequestBody; null when there is none.
  gdAchievementBase* GetAchievement(int type, std::uint16_t id);
  std::uint16_t CountReady() const;  // complete, but their reward was not received yet
};
