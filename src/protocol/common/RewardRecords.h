#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

struct bsNetResCommonReward {
  std::uint8_t type = 0;  // RewardCategory
  std::uint32_t value = 0;
  std::uint32_t num = 0;  // how many are given
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  RECORD(bsNetResCommonReward, type, value, num, param_lv, param_awake, param_friendly, param_rank)
};

struct bsNetResCommonMissionTreasure : bsNetResCommonReward {
  std::uint32_t mission_treasure_id = 0, result_reward_grp_id = 0;
  std::uint8_t wave = 0;
  RECORD_EXTENDS(bsNetResCommonMissionTreasure, bsNetResCommonReward, mission_treasure_id,
                 result_reward_grp_id, wave)
};

struct bsNetResCommonGiftBox : bsNetResCommonReward {
  std::uint64_t box_no = 0;
  DateTime in_date;
  std::uint8_t category = 0;
  std::string box_message;
  RECORD_EXTENDS(bsNetResCommonGiftBox, bsNetResCommonReward, box_no, in_date, category, box_message)
};

struct bsNetResCommonGiftBoxHistory : bsNetResCommonReward {
  std::uint64_t box_no = 0;
  DateTime up_date;
  std::uint8_t category = 0;
  std::string box_message;
  RECORD_EXTENDS(bsNetResCommonGiftBoxHistory, bsNetResCommonReward, box_no, up_date, category, box_message)
};

struct bsNetResCommonGvGClassReward : bsNetResCommonReward {
  std::uint8_t category = 0;
  RECORD_EXTENDS(bsNetResCommonGvGClassReward, bsNetResCommonReward, category)
};

struct bsNetResCommonAchievementBase : bsNetResCommonReward {
  std::string description;
  std::uint32_t judge_value = 0, progress = 0;
  bool comp_flag = false, get_flag = false;
  RECORD_EXTENDS(bsNetResCommonAchievementBase, bsNetResCommonReward, description, judge_value, progress,
                 comp_flag, get_flag)
};

struct bsNetResCommonAchievementMain : bsNetResCommonAchievementBase {
  std::uint16_t achievement_main_id = 0;
  std::string judge_column;
  std::uint8_t judge_type = 0;
  std::uint16_t disp_cond_id = 0;
  DateTime op_date, ed_date;
  RECORD_EXTENDS(bsNetResCommonAchievementMain, bsNetResCommonAchievementBase, achievement_main_id,
                 judge_column, judge_type, disp_cond_id, op_date, ed_date)
};

struct bsNetResCommonAchievementLimitGrp : bsNetResCommonAchievementBase {
  std::uint16_t achievement_limit_grp_id = 0;
  DateTime op_date, ed_date;
  RECORD_EXTENDS(bsNetResCommonAchievementLimitGrp, bsNetResCommonAchievementBase, achievement_limit_grp_id,
                 op_date, ed_date)
};

struct bsNetResCommonAchievementLimit : bsNetResCommonAchievementBase {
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

struct bsNetResCommonAchievementDaily : bsNetResCommonAchievementBase {
  std::uint16_t achievement_daily_id = 0, achievement_daily_grp_id = 0;
  std::string judge_column;
  std::uint8_t judge_type = 0;
  RECORD_EXTENDS(bsNetResCommonAchievementDaily, bsNetResCommonAchievementBase, achievement_daily_id,
                 achievement_daily_grp_id, judge_column, judge_type)
};
