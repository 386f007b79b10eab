/*
 * Turns the server's dia, coin and card offers into one common form and keeps count of what was
 * bought. The shop list replaces everything at once: catalogue() joins offers, price steps and
 * purchase counts by the offer's id, separately for each shop, so equal ids in two shops don't
 * clash. Replies to single purchases then raise the counts in place.
 */
#include "data/gdShop.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "protocol/Shop.h"

namespace {

// What all offers have.
gdMShopItem common(const auto& offer, std::uint16_t id) {
  // The id is passed in, as each kind of offer has its own name for it. Fields that are not set
  // here keep their defaults.
  gdMShopItem item;
  item.shop_item_id = id;
  item.name = offer.name, item.description = offer.description, item.pop_comment = offer.pop_comment;
  item.price_type = offer.price_type, item.max_buy_cnt = offer.max_buy_cnt;
  item.sort_no = offer.sort_no, item.op_date = offer.op_date, item.ed_date = offer.ed_date;
  return item;
}

// One of the three shops; `id` is what it calls its offers.
template <class Offer, class Step, class Bought>
gdShopItem catalogue(const std::vector<Offer>& offers, const std::vector<Step>& steps,
                     const std::vector<Bought>& bought, std::uint16_t Step::*step_id,
                     std::uint16_t Bought::*bought_id) {
  gdShopItem shop;
  refill(shop.MShopItem, std::optional(offers), "shop_item_id");
  // emplace() leaves an existing step alone, so of two prices for the same offer and step the
  // first stays. Rows for offer 5 with step 1 at 10 and step 2 at 20 give MPriceStep[5] = {1: 10,
  // 2: 20}.
  for (const Step& step : steps)
    if (!shop.MPriceStep[step.*step_id].emplace(step.buy_cnt, step.need_num).second)
      Debug::LogError("price step already exists :" + std::to_string(step.*step_id));
  for (const Bought& b : bought)
    if (!shop.UShopItem.add({b.*bought_id, b.buy_cnt}))
      Debug::LogError("shop_item_id already exists :" + std::to_string(b.*bought_id));
  return shop;
}

}  // namespace

// The delegated construction fills the shared fields, the body adds the rest. The card fields stay
// 0.
gdMShopItem::gdMShopItem(const bsNetResCommonShopItemDia& offer)
    : gdMShopItem(common(offer, offer.shop_item_dia_id)) {
  icon = offer.icon, shop_item_grp_id = offer.shop_item_grp_id;
  stamina_recovery = offer.stamina_recovery, bp_recovery = offer.bp_recovery;
  weapon_list_add = offer.weapon_list_add, inchip_list_add = offer.inchip_list_add;
}
gdMShopItem::gdMShopItem(const bsNetResCommonShopItemCoin& offer)
    : gdMShopItem(common(offer, offer.shop_item_coin_id)) {
  icon = offer.icon, shop_item_grp_id = offer.shop_item_grp_id;
}
// For these, icon and shop_item_grp_id stay 0.
gdMShopItem::gdMShopItem(const bsNetResCommonShopCard& offer)
    : gdMShopItem(common(offer, offer.shop_card_id)) {
  card_num = offer.card_num, card_pack_grp_id = offer.card_pack_grp_id;
}

// Adds to the count so far, or to 0 at the first purchase: 2 bought earlier and 3 now give 5.
void gdShopItem::AddBuyCnt(std::uint16_t shop_item_id, std::uint32_t buy_cnt) {
  const gdUShopItem* bought = UShopItem.find(shop_item_id);
  UShopItem.set({shop_item_id, buy_cnt + (bought ? bought->buy_cnt : 0)});
}

RECEIVED(ShopList, UpdateShopList) {
  const auto& b = reply.body;
  // Emptied before the check, so an incomplete reply leaves empty shops instead of old offers. The
  // cards of the last pack go too.
  gdUserDataShop& shop = gdUserData::Shop() = {};
  // One missing list is enough to fill nothing; a list that is there but empty passes.
  if (!b.m_shop_item_list || !b.m_shop_item_dia || !b.m_price_step_dia || !b.m_shop_item_coin ||
      !b.m_price_step_coin || !b.m_shop_card || !b.m_price_step_card || !b.u_shop_item_dia ||
      !b.u_shop_item_coin || !b.u_shop_card)
    return;
  for (const auto& item : *b.m_shop_item_list) shop.ItemList[item.shop_item_grp_id].push_back({item});
  // The member pointers tell catalogue() which field of the steps and of the purchases holds the
  // offer's id.
  shop.ItemDia =
      catalogue(*b.m_shop_item_dia, *b.m_price_step_dia, *b.u_shop_item_dia,
                &bsNetResCommonPriceStepDia::shop_item_dia_id, &bsNetResCommonUShopItemDia::shop_item_dia_id);
  shop.ItemCoin = catalogue(*b.m_shop_item_coin, *b.m_price_step_coin, *b.u_shop_item_coin,
                            &bsNetResCommonPriceStepCoin::shop_item_coin_id,
                            &bsNetResCommonUShopItemCoin::shop_item_coin_id);
  shop.ItemCard =
      catalogue(*b.m_shop_card, *b.m_price_step_card, *b.u_shop_card,
                &bsNetResCommonPriceStepCard::shop_card_id, &bsNetResCommonUShopCard::shop_card_id);
}

FORGET(ShopDia) { forgetAwakened(); }
RECEIVED(ShopDia, UpdateShopDia) {
  // The count is taken from what was sent, not from the reply.
  gdUserData::Shop().ItemDia.AddBuyCnt(sent.shop_item_dia_id, sent.buy_cnt);
  takeAwakened(reply.body);
  takeOver(reply.body);
}

FORGET(ShopCoin) { forgetAwakened(); }
RECEIVED(ShopCoin, UpdateShopCoin) {
  gdUserData::Shop().ItemCoin.AddBuyCnt(sent.shop_item_coin_id, sent.buy_cnt);
  takeAwakened(reply.body);
  takeOver(reply.body);
}

FORGET(ShopCard) { gdUserData::Shop().ResultSpcardIdList.clear(); }
RECEIVED(ShopCard, UpdateShopCard) {
  gdUserDataShop& shop = gdUserData::Shop();
  shop.ItemCard.AddBuyCnt(sent.shop_card_id, 1);
  // Without a list the result is empty, so the cards of an earlier pack can't show up again.
  shop.ResultSpcardIdList = reply.body.result_spcard_id_list.value_or(std::vector<std::uint16_t>());
  takeOver(reply.body);
}
