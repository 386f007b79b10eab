/*
 * Holds gifts as rewards with a box number, a date, a category and a message.
 */
#pragma once
#include "protocol/common/RewardRecords.h"

struct bsNetResCommonGiftBox : bsNetResCommonReward {
  std::uint64_t box_no = 0;
  DateTime in_date;
  std::uint8_t category = 0;
  std::string box_message;
  RECORD_EXTENDS(bsNetResCommonGiftBox, bsNetResCommonReward, box_no, in_date, category, box_message)
};

/* Differs from bsNetResCommonGiftBox in its date member alone, up_date in place of in_date, yet
   the two types are unrelated and do not convert. */
struct bsNetResCommonGiftBoxHistory : bsNetResCommonReward {
  std::uint64_t box_no = 0;
  DateTime up_date;
  std::uint8_t category = 0;
  std::string box_message;
  RECORD_EXTENDS(bsNetResCommonGiftBoxHistory, bsNetResCommonReward, box_no, up_date, category, box_message)
};
