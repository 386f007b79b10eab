#include "game/shop/UIShopUtility.h"

#include "data/gdSpCard.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "protocol/Shop.h"
#include "protocol/StatusCode.h"
#include "rules/Prices.h"

namespace UIShopUtility {
namespace {

// A purchase whose reply was lost is sent again, and may be refused because it has been made: the offer is
// sold out by it, or the bag is full. The refusal tells how things stand, so the price is seen to have been
// paid. Too little money leads to the title, where all is loaded anew.
bool wasPaidBefore(const Shop& shop, const auto& reply, std::uint64_t price) {
  if (reply || reply.StatusCode() == eStatusCodeTable::SC_BadRequest || !reply->body.u_status) return false;
  const bsNetResCommonStatus& status = *reply->body.u_status;
  const std::uint64_t left = shop.type == DIA    ? std::uint64_t{status.free_dia} + status.dia
                             : shop.type == COIN ? status.rovar_coin
                                                 : status.card_ticket;
  return price != 0 && left + price == shop.balance();
}

template <class Sequence, auto update>
Task<int> askForGoods(const Shop& shop, Shop::Order order) {
  const typename Sequence::Request sent{order.shop_item_id, order.count};
  const auto reply = co_await Sequence::Ask(sent);
  if (!wasPaidBefore(shop, reply, order.price)) co_return reply.StatusCode();
  update(sent, *reply);
  co_return eStatusCodeTable::SC_OK;
}

Task<int> askForPack(const Shop& shop, Shop::Order order) {
  const auto reply = co_await netSeqShopCard::Ask({order.shop_item_id});
  if (!wasPaidBefore(shop, reply, order.price)) co_return reply.StatusCode();

  // What was drawn is what the player has more of than the device knows.
  ShopCardResultProtocol made = *reply;
  auto& drawn = made.body.result_spcard_id_list.emplace();
  for (const auto& card : made.body.u_spcard.value_or(std::vector<bsNetResCommonSpcard>()))
    for (auto num = column(gdUserData::SpCard().SpCards.find(card.spcard_id), &gdSpCard::num); num < card.num;
         ++num)
      drawn.push_back(card.spcard_id);
  UpdateShopCard({order.shop_item_id}, made);
  co_return eStatusCodeTable::SC_OK;
}

const gdShopItem& catalogueOf(const Shop& shop) { return gdUserData::Shop().*shop.catalogue; }

std::uint32_t boughtOf(const Shop& shop, const gdMShopItem& offer) {
  const gdUShopItem* bought = catalogueOf(shop).UShopItem.find(offer.shop_item_id);
  return bought ? bought->buy_cnt : 0;
}

const rules::PriceSteps& stepsOf(const Shop& shop, const gdMShopItem& offer) {
  static const rules::PriceSteps none;
  const auto& all = catalogueOf(shop).MPriceStep;
  const auto steps = all.find(offer.shop_item_id);
  return steps == all.end() ? none : steps->second;
}

}  // namespace

const Shop& Of(eType type) {
  static const Shop shops[] = {
      {DIA, "icon_header_Jewel", Text::ITEM_Stone, Text::UNIT_Dia, Text::VIEWCOMMENT_ShopDia,
       Dialog::SHOP_DIA_LACK, &gdUserDataShop::ItemDia,
       [] { return std::uint64_t{gdUserData::General().FreeDia()} + gdUserData::General().PurchaseDia(); },
       askForGoods<netSeqShopDia, UpdateShopDia>},
      {COIN, "icon_header_coin", Text::ITEM_Coin, Text::UNIT_Coin, Text::VIEWCOMMENT_ShopCoin,
       Dialog::SHOP_COIN_LACK, &gdUserDataShop::ItemCoin,
       [] { return std::uint64_t{gdUserData::General().RovarCoin()}; },
       askForGoods<netSeqShopCoin, UpdateShopCoin>},
      {CARD, "icon_header_ticket", Text::ITEM_CardPoint, Text::UNIT_Coin, Text::VIEWCOMMENT_ShopTicket,
       Dialog::TICKET_SHORTAGE, &gdUserDataShop::ItemCard,
       [] { return std::uint64_t{gdUserData::General().CardTicket()}; }, askForPack},
  };
  return shops[type];
}

std::optional<std::int64_t> CItemInf::rest() const {
  if (_item.max_buy_cnt == 0) return std::nullopt;
  return std::int64_t{_item.max_buy_cnt} - _buy_cnt;
}

std::vector<CItemInf> Shop::Entries() const {
  std::vector<CItemInf> entries;
  for (const gdMShopItem& offer : catalogueOf(*this).MShopItem)
    if (CItemInf entry{offer, boughtOf(*this, offer)}; entry.rest().value_or(1) > 0)
      entries.push_back(std::move(entry));
  return entries;
}

std::optional<std::uint32_t> Shop::GetPrice(const gdMShopItem& offer) const {
  const rules::PriceSteps& steps = stepsOf(*this, offer);
  if (steps.empty() && offer.price_type == rules::RepeatingSteps) Debug::LogError("価格設定漏れ");
  if (!steps.contains(rules::nextStep(steps, offer.price_type, boughtOf(*this, offer)))) return std::nullopt;
  return GetPriceAll(offer, 1);
}

std::uint64_t Shop::GetPriceAll(const gdMShopItem& offer, std::uint32_t count) const {
  const rules::PriceSteps& steps = stepsOf(*this, offer);
  if (steps.empty()) Debug::LogError("ステップテーブル未設定");
  return rules::stepPrice(steps, offer.price_type, boughtOf(*this, offer), count);
}

bool Shop::CanPay(const gdMShopItem& offer, std::uint32_t count) const {
  if (GetPriceAll(offer, count) <= balance()) return true;
  UIDialogHolder::Open(lack);
  return false;
}

Shop::Receipt::operator bool() const { return status == eStatusCodeTable::SC_OK; }
bool Shop::Receipt::wasOutOfDate() const { return status == eStatusCodeTable::SC_ResetShop; }

Task<Shop::Receipt> Shop::Buy(gdMShopItem offer, std::uint32_t count) const {
  const std::uint64_t confirmed = GetPriceAll(offer, count);
  Receipt receipt{.before = balance()};
  receipt.status = co_await request(*this, {offer.shop_item_id, count, confirmed});
  receipt.after = balance();
  if (receipt && type == CARD) receipt.cards = gdUserData::Shop().ResultSpcardIdList;

  // A request that was sent again after a lost reply has bought twice, and the device has counted once.
  const bool isMiscounted = receipt && receipt.after + confirmed != receipt.before;
  if (receipt.wasOutOfDate() || isMiscounted) co_await netSeqShopList::Ask();
  co_return receipt;
}

}  // namespace UIShopUtility
