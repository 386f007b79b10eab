/*
 * Describes three kinds of offers, named dia, coin and card, each in the same three parts. The
 * offer itself carries texts, dates and a purchase limit. Price steps point back to it by id and
 * pair a buy_cnt with a need_num, and a small record holds just the id and a buy_cnt. Dia and coin
 * offers also name a group, which the reward-based item list shares.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"
#include "protocol/common/RewardRecords.h"

/* Entries with the same shop_item_grp_id belong together; an offer names the group and not the
   single entries. */
struct bsNetResCommonShopItemList : bsNetResCommonReward {
  std::uint32_t shop_item_list_id = 0;
  std::uint16_t shop_item_grp_id = 0;
  RECORD_EXTENDS(bsNetResCommonShopItemList, bsNetResCommonReward, shop_item_list_id, shop_item_grp_id)
};

struct bsNetResCommonShopItemDia {
  std::uint16_t shop_item_dia_id = 0;
  std::string name, description, pop_comment;
  std::uint32_t icon = 0;
  std::uint8_t price_type = 0;
  /* The two recovery amounts exist for dia offers alone, so code shared with coin offers can't
     count on them. */
  std::uint32_t max_buy_cnt = 0, stamina_recovery = 0, bp_recovery = 0;
  std::uint16_t weapon_list_add = 0, inchip_list_add = 0, shop_item_grp_id = 0, sort_no = 0;
  DateTime op_date, ed_date;
  RECORD(bsNetResCommonShopItemDia, shop_item_dia_id, name, description, pop_comment, icon, price_type,
         max_buy_cnt, stamina_recovery, bp_recovery, weapon_list_add, inchip_list_add, shop_item_grp_id,
         sort_no, op_date, ed_date)
};

struct bsNetResCommonPriceStepDia {
  /* buy_cnt has 16 bits here but 32 in max_buy_cnt and in the small count records. Compare in the
     wider type: 65536 narrowed to 16 bits becomes 0 and would match a step for no purchases. */
  std::uint16_t price_step_dia_id = 0, shop_item_dia_id = 0, buy_cnt = 0, need_num = 0;
  RECORD(bsNetResCommonPriceStepDia, price_step_dia_id, shop_item_dia_id, buy_cnt, need_num)
};

struct bsNetResCommonShopItemCoin {
  std::uint16_t shop_item_coin_id = 0;
  std::string name, description, pop_comment;
  std::uint32_t icon = 0;
  std::uint8_t price_type = 0;
  std::uint32_t max_buy_cnt = 0;
  std::uint16_t shop_item_grp_id = 0, sort_no = 0;
  DateTime op_date, ed_date;
  RECORD(bsNetResCommonShopItemCoin, shop_item_coin_id, name, description, pop_comment, icon, price_type,
         max_buy_cnt, shop_item_grp_id, sort_no, op_date, ed_date)
};

struct bsNetResCommonPriceStepCoin {
  std::uint16_t price_step_coin_id = 0, shop_item_coin_id = 0, buy_cnt = 0, need_num = 0;
  RECORD(bsNetResCommonPriceStepCoin, price_step_coin_id, shop_item_coin_id, buy_cnt, need_num)
};

struct bsNetResCommonShopCard {
  std::uint16_t shop_card_id = 0;
  std::string name, description, pop_comment;
  std::uint8_t price_type = 0;
  std::uint32_t max_buy_cnt = 0, card_num = 0;
  /* Takes the place of shop_item_grp_id in the other offers, so a card offer has no key into
     bsNetResCommonShopItemList. */
  std::uint16_t card_pack_grp_id = 0, sort_no = 0;
  DateTime op_date, ed_date;
  RECORD(bsNetResCommonShopCard, shop_card_id, name, description, pop_comment, price_type, max_buy_cnt,
         card_num, card_pack_grp_id, sort_no, op_date, ed_date)
};

struct bsNetResCommonPriceStepCard {
  std::uint16_t price_step_card_id = 0, shop_card_id = 0, buy_cnt = 0, need_num = 0;
  RECORD(bsNetResCommonPriceStepCard, price_step_card_id, shop_card_id, buy_cnt, need_num)
};

struct bsNetResCommonUShopItemDia {
  std::uint16_t shop_item_dia_id = 0;
  std::uint32_t buy_cnt = 0;
  RECORD(bsNetResCommonUShopItemDia, shop_item_dia_id, buy_cnt)
};

struct bsNetResCommonUShopItemCoin {
  std::uint16_t shop_item_coin_id = 0;
  std::uint32_t buy_cnt = 0;
  RECORD(bsNetResCommonUShopItemCoin, shop_item_coin_id, buy_cnt)
};

struct bsNetResCommonUShopCard {
  std::uint16_t shop_card_id = 0;
  std::uint32_t buy_cnt = 0;
  RECORD(bsNetResCommonUShopCard, shop_card_id, buy_cnt)
};
