/*
 * Builds five kinds of achievement record on one inheritance chain: a reward, then the text, goal
 * and progress common to all, then each kind's own keys. The limited and daily kinds come in
 * pairs, a group record that holds the dates and a single record that names its group.
 * RECORD_EXTENDS repeats the chain for the field lists, so code walking a record must follow its
 * base to reach the reward.
 */
#pragma once
#include "protocol/common/RewardRecords.h"

/* Being derived from the reward, an achievement can be passed wherever a bsNetResCommonReward is
   expected. */
struct bsNetResCommonAchievementBase : bsNetResCommonReward {
  std::string description;
  std::uint32_t judge_value = 0, progress = 0;
  /* Two independent flags. Neither is worked out here from progress and judge_value, so they hold
     just what was put in. */
  bool comp_flag = false, get_flag = false;
  RECORD_EXTENDS(bsNetResCommonAchievementBase, bsNetResCommonReward, description, judge_value, progress,
                 comp_flag, get_flag)
};

/* Has no group, so it carries its own dates as well as its judging rule. */
struct bsNetResCommonAchievementMain : bsNetResCommonAchievementBase {
  std::uint16_t achievement_main_id = 0;
  std::string judge_column;
  std::uint8_t judge_type = 0;
  std::uint16_t disp_cond_id = 0;
  DateTime op_date, ed_date;
  RECORD_EXTENDS(bsNetResCommonAchievementMain, bsNetResCommonAchievementBase, achievement_main_id,
                 judge_column, judge_type, disp_cond_id, op_date, ed_date)
};

/* The group has its own goal, progress and reward from the base, besides those of its members. */
struct bsNetResCommonAchievementLimitGrp : bsNetResCommonAchievementBase {
  std::uint16_t achievement_limit_grp_id = 0;
  DateTime op_date, ed_date;
  RECORD_EXTENDS(bsNetResCommonAchievementLimitGrp, bsNetResCommonAchievementBase, achievement_limit_grp_id,
                 op_date, ed_date)
};

struct bsNetResCommonAchievementLimit : bsNetResCommonAchievementBase {
  /* The second id has the type and name of the key in bsNetResCommonAchievementLimitGrp, which is
     where the dates are found. */
  std::uint16_t achievement_limit_id = 0, achievement_limit_grp_id = 0;
  std::uint32_t cnt_type = 0;
  std::uint16_t type_value = 0;
  std::uint8_t judge_type = 0;
  RECORD_EXTENDS(bsNetResCommonAchievementLimit, bsNetResCommonAchievementBase, achievement_limit_id,
                 achievement_limit_grp_id, cnt_type, type_value, judge_type)
};

struct bsNetResCommonAchievementDailyGrp : bsNetResCommonAchievementBase {
  std::uint16_t achievement_daily_grp_id = 0;
  DateTime op_date, ed_date;
  RECORD_EXTENDS(bsNetResCommonAchievementDailyGrp, bsNetResCommonAchievementBase, achievement_daily_grp_id,
                 op_date, ed_date)
};

/* Joined to its dates through achievement_daily_grp_id, like the limited kind, but judged by a
   column name instead of cnt_type and type_value. */
struct bsNetResCommonAchievementDaily : bsNetResCommonAchievementBase {
  std::uint16_t achievement_daily_id = 0, achievement_daily_grp_id = 0;
  std::string judge_column;
  std::uint8_t judge_type = 0;
  RECORD_EXTENDS(bsNetResCommonAchievementDaily, bsNetResCommonAchievementBase, achievement_daily_id,
                 achievement_daily_grp_id, judge_column, judge_type)
};
