#pragma once
#include <map>

#include "entities/gdRecords.h"
#include "protocol/common/ShopRecords.h"

// An offer, whichever shop it is from.
struct gdMShopItem {
  gdMShopItem() = default;
  gdMShopItem(const bsNetResCommonShopItemDia& offer);
  gdMShopItem(const bsNetResCommonShopItemCoin& offer);
  gdMShopItem(const bsNetResCommonShopCard& offer);

  std::uint16_t shop_item_id = 0;
  std::string name, description, pop_comment;
  std::uint32_t icon = 0;
  std::uint8_t price_type = 0;    // 1: the steps begin again after the last
  std::uint32_t max_buy_cnt = 0;  // 0: any number
  std::uint32_t stamina_recovery = 0, bp_recovery = 0;
  std::uint16_t weapon_list_add = 0, inchip_list_add = 0;
  std::uint32_t card_num = 0;
  std::uint16_t card_pack_grp_id = 0, shop_item_grp_id = 0, sort_no = 0;
  DateTime op_date, ed_date;
};

// How often the player bought it.
struct gdUShopItem {
  std::uint16_t shop_item_id = 0;
  std::uint32_t buy_cnt = 0;
};

// All that one shop offers.
struct gdShopItem {
  gdRecords<gdMShopItem, &gdMShopItem::shop_item_id> MShopItem;
  std::map<std::uint16_t, std::map<std::uint16_t, std::uint16_t>> MPriceStep;  // offer, step (from 1), price
  gdRecords<gdUShopItem, &gdUShopItem::shop_item_id> UShopItem;

  void AddBuyCnt(std::uint16_t shop_item_id, std::uint32_t buy_cnt);
};

struct gdShopItemList : bsNetResCommonShopItemList {};

struct gdUserDataShop {
  gdShopItem ItemDia, ItemCoin, ItemCard;
  std::map<std::uint16_t, std::vector<gdShopItemList>>
      ItemList;                                   // what is in an offer, by its shop_item_grp_id
  std::vector<std::uint16_t> ResultSpcardIdList;  // the cards of the last pack
};
