/*
 * Describes zindas, their price and bonus steps, and the count and step reached for each way of
 * buying. The records refer to each other by id: price steps, bonus steps and bsNetResCommonUZinda
 * name a zinda_id directly. The bonuses themselves are one hop further away, since they name a
 * bonus step and that step names the zinda.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"
#include "protocol/common/RewardRecords.h"

struct bsNetResCommonZinda {
  std::uint16_t zinda_id = 0;
  std::uint8_t tab_type = 0;
  std::string name, description;
  std::uint16_t banner_id = 0;
  bool single_flag = false, multi_flag = false;
  std::uint8_t consume_type = 0;
  std::uint16_t item_id = 0;
  std::uint8_t price_type = 0;
  /* Both limits have 32 bits, while buy_cnt in bsNetResCommonUZinda has 16 and ends at 65535. */
  std::uint32_t max_buy_cnt = 0, max_buy_cnt_multi = 0;
  std::uint16_t new_effective_dates = 0;
  DateTime new_effective_ed_date;
  std::uint8_t bonus_type = 0;
  std::uint16_t sort_no = 0;
  std::string webview_url, weight_url;
  DateTime op_date, ed_date;
  std::vector<std::uint16_t> pickup_unit_id_list;
  RECORD(bsNetResCommonZinda, zinda_id, tab_type, name, description, banner_id, single_flag, multi_flag,
         consume_type, item_id, price_type, max_buy_cnt, max_buy_cnt_multi, new_effective_dates,
         new_effective_ed_date, bonus_type, sort_no, webview_url, weight_url, op_date, ed_date,
         pickup_unit_id_list)
};

struct bsNetResCommonZindaPriceStep {
  std::uint16_t zinda_price_step_id = 0, zinda_id = 0;
  std::uint8_t step = 0;
  std::string pop_comment, pop_comment_multi;
  /* Single and multi prices share one step record, just as the two comments do, so both change
     when the step does. */
  std::uint16_t price = 0, price_multi = 0;
  std::uint8_t fixed_num = 0;
  RECORD(bsNetResCommonZindaPriceStep, zinda_price_step_id, zinda_id, step, pop_comment, pop_comment_multi,
         price, price_multi, fixed_num)
};

struct bsNetResCommonZindaBonusStep {
  std::uint16_t zinda_bonus_step_id = 0, zinda_id = 0;
  std::uint8_t step = 0;
  RECORD(bsNetResCommonZindaBonusStep, zinda_bonus_step_id, zinda_id, step)
};

/* To find the bonuses of a zinda, first collect its bonus steps, then match zinda_bonus_step_id;
   zinda_id isn't repeated here. */
struct bsNetResCommonZindaBonus : bsNetResCommonReward {
  std::uint16_t zinda_bonus_id = 0, zinda_bonus_step_id = 0;
  std::uint8_t buy_type = 0;
  RECORD_EXTENDS(bsNetResCommonZindaBonus, bsNetResCommonReward, zinda_bonus_id, zinda_bonus_step_id,
                 buy_type)
};

struct bsNetResCommonZindaDirection {
  std::uint16_t zinda_direction_id = 0;
  std::uint8_t direction1 = 0, direction2 = 0, direction3 = 0, direction4 = 0;
  RECORD(bsNetResCommonZindaDirection, zinda_direction_id, direction1, direction2, direction3, direction4)
};

struct bsNetResCommonZindaUnit {
  std::uint16_t unit_id = 0;
  RECORD(bsNetResCommonZindaUnit, unit_id)
};

struct bsNetResCommonUZinda {
  /* The id alone doesn't identify a record: buy_type is part of it, so one zinda can have several
     counts. */
  std::uint16_t zinda_id = 0;
  std::uint8_t buy_type = 0;
  std::uint16_t buy_cnt = 0;
  std::uint8_t step = 0;
  DateTime reset_date;
  RECORD(bsNetResCommonUZinda, zinda_id, buy_type, buy_cnt, step, reset_date)
};
