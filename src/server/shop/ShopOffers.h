#pragma once
#include "rules/Prices.h"
#include "server/Periods.h"

// What the three shops sell: content/server/shop.json.
namespace server {

struct ShopOffer {
  std::uint16_t id = 0;
  std::string name, description, pop_comment;
  std::string period;  // after which its count begins anew (Periods.h)
  DateTime op_date = startOf(Period::Always, {}), ed_date = endOf(Period::Always, {});
  std::uint32_t max_buy_cnt = 0;      // 0: any number
  std::vector<std::uint16_t> prices;  // of the first purchase, the second …
  std::uint8_t price_type = 0;        // rules::RepeatingSteps, or the last one holds

  // For diamonds: stamina, under the icon of an item.
  std::uint32_t stamina_recovery = 0, icon_item_id = 0;
  // For coins: goods, under the icon of the first.
  std::vector<bsNetResCommonReward> goods;
  // For tickets: cards of a group of M_CardPackList. A pack's description is made from these.
  std::uint32_t card_num = 0;
  std::uint16_t card_pack_grp_id = 0;

  RECORD(ShopOffer, id, name, description, pop_comment, period, op_date, ed_date, max_buy_cnt, prices,
         price_type, stamina_recovery, icon_item_id, goods, card_num, card_pack_grp_id)

  bool isOnSale(DateTime now) const { return op_date <= now && now <= ed_date; }
  rules::PriceSteps steps() const;
};

// Each in the order in which it is shown.
struct ShopOffers {
  std::vector<ShopOffer> shop_dia, shop_coin, shop_card;
  RECORD(ShopOffers, shop_dia, shop_coin, shop_card)
  void check(const gdTable& tables) const;
};

// Nothing for what the tables lack, and for what no shop may sell.
std::optional<std::uint32_t> iconOfGoods(const gdTable& tables, const bsNetResCommonReward& goods);

std::uint16_t drawCard(const gdTable& tables, std::uint16_t card_pack_grp_id, std::mt19937_64& chance);
// Its name, the number of its cards and the chance of each rarity.
std::string describePack(const gdTable& tables, const ShopOffer& pack);

}  // namespace server
