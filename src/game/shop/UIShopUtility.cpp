/*
 * Describes the shops as one table of data and function pointers, so that listing, pricing and
 * paying are written once for all of them. A shop reaches its offers, their price steps and the
 * player's earlier purchases through its catalogue member. These are read afresh at each call, so
 * a purchase or a new list shows in the next answer. Buy sends the request and gathers the outcome
 * in a receipt.
 */
#include "game/shop/UIShopUtility.h"

#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "protocol/Shop.h"
#include "protocol/StatusCode.h"
#include "rules/Prices.h"

namespace UIShopUtility {
namespace {

template <class Sequence>
Task<int> askForGoods(std::uint16_t shop_item_id, std::uint32_t count) {
  co_return (co_await Sequence::Ask({shop_item_id, count})).StatusCode();
}
// The count is ignored; it is there so that the signature fits Shop::request.
Task<int> askForPack(std::uint16_t shop_item_id, std::uint32_t) {
  co_return (co_await netSeqShopCard::Ask({shop_item_id})).StatusCode();
}

const gdShopItem& catalogueOf(const Shop& shop) { return gdUserData::Shop().*shop.catalogue; }

// No record means none bought. The number also decides at which step the next one is priced.
std::uint32_t boughtOf(const Shop& shop, const gdMShopItem& offer) {
  const gdUShopItem* bought = catalogueOf(shop).UShopItem.find(offer.shop_item_id);
  return bought ? bought->buy_cnt : 0;
}

const rules::PriceSteps& stepsOf(const Shop& shop, const gdMShopItem& offer) {
  // Static, because a reference to it is returned.
  static const rules::PriceSteps none;
  const auto& all = catalogueOf(shop).MPriceStep;
  const auto steps = all.find(offer.shop_item_id);
  return steps == all.end() ? none : steps->second;
}

}  // namespace

const Shop& Of(eType type) {
  // The rows must stand in the order of eType, which is the index into them. The two kinds of
  // diamonds are added up in 64 bits.
  static const Shop shops[] = {
      {DIA, "icon_header_Jewel", Text::ITEM_Stone, Text::UNIT_Dia, Text::VIEWCOMMENT_ShopDia,
       Dialog::SHOP_DIA_LACK, &gdUserDataShop::ItemDia,
       [] { return std::uint64_t{gdUserData::General().FreeDia()} + gdUserData::General().PurchaseDia(); },
       askForGoods<netSeqShopDia>},
      {COIN, "icon_header_coin", Text::ITEM_Coin, Text::UNIT_Coin, Text::VIEWCOMMENT_ShopCoin,
       Dialog::SHOP_COIN_LACK, &gdUserDataShop::ItemCoin,
       [] { return std::uint64_t{gdUserData::General().RovarCoin()}; }, askForGoods<netSeqShopCoin>},
      {CARD, "icon_header_ticket", Text::ITEM_CardPoint, Text::UNIT_Coin, Text::VIEWCOMMENT_ShopTicket,
       Dialog::TICKET_SHORTAGE, &gdUserDataShop::ItemCard,
       [] { return std::uint64_t{gdUserData::General().CardTicket()}; }, askForPack},
  };
  return shops[type];
}

std::optional<std::int64_t> CItemInf::rest() const {
  if (_item.max_buy_cnt == 0) return std::nullopt;
  // Signed, so that more bought than allowed gives a negative rest and not a huge one.
  return std::int64_t{_item.max_buy_cnt} - _buy_cnt;
}

std::vector<CItemInf> Shop::Entries() const {
  std::vector<CItemInf> entries;
  // No limit counts as a rest of 1 and stays in the list; 0 or less drops out.
  for (const gdMShopItem& offer : catalogueOf(*this).MShopItem)
    if (CItemInf entry{offer, boughtOf(*this, offer)}; entry.rest().value_or(1) > 0)
      entries.push_back(std::move(entry));
  return entries;
}

std::optional<std::uint32_t> Shop::GetPrice(const gdMShopItem& offer) const {
  const rules::PriceSteps& steps = stepsOf(*this, offer);
  if (steps.empty() && offer.price_type == rules::RepeatingSteps) Debug::LogError("価格設定漏れ");
  // An offer that has a price for step 2 alone gives nothing as long as none has been bought.
  if (!steps.contains(rules::nextStep(steps, offer.price_type, boughtOf(*this, offer)))) return std::nullopt;
  return GetPriceAll(offer, 1);
}

std::uint64_t Shop::GetPriceAll(const gdMShopItem& offer, std::uint32_t count) const {
  const rules::PriceSteps& steps = stepsOf(*this, offer);
  if (steps.empty()) Debug::LogError("ステップテーブル未設定");
  // Counts on from what has been bought already. With prices of 10, 15, 20, 20, four from the
  // start come to 65.
  return rules::stepPrice(steps, offer.price_type, boughtOf(*this, offer), count);
}

bool Shop::CanPay(const gdMShopItem& offer, std::uint32_t count) const {
  // Having exactly the total is enough.
  if (GetPriceAll(offer, count) <= balance()) return true;
  UIDialogHolder::Open(lack);
  return false;
}

Shop::Receipt::operator bool() const { return status == eStatusCodeTable::SC_OK; }
bool Shop::Receipt::wasOutOfDate() const { return status == eStatusCodeTable::SC_ResetShop; }

// The offer is taken by value, since the catalogue it came from may be replaced while the request
// is under way.
Task<Shop::Receipt> Shop::Buy(gdMShopItem offer, std::uint32_t count) const {
  // Read before the request, whose reply changes the balance.
  Receipt receipt{.before = balance()};
  receipt.status = co_await request(offer.shop_item_id, count);
  receipt.after = balance();
  if (receipt && type == CARD) receipt.cards = gdUserData::Shop().ResultSpcardIdList;
  // Fetched before returning, so that the caller just has to rebuild its list to show the new
  // prices.
  if (receipt.wasOutOfDate()) co_await netSeqShopList::Ask();
  co_return receipt;
}

}  // namespace UIShopUtility
