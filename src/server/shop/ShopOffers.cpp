/*
 * Checks the shops' content against the tables and answers questions about offers: their price
 * steps, the icons of goods, and what a card pack holds and draws. `check` refuses content by
 * throwing, and the code that lists and sells depends on what it has established, such as goods
 * that are there and packs with cards to draw. `drawCard` and `describePack` read the same
 * weights, so the chances that are told are those of the draw.
 */
#include "server/shop/ShopOffers.h"

#include <cmath>
#include <set>

#include "server/Texts.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SpCard.h"

namespace server {
namespace {

void checkOffer(bool right, const ShopOffer& offer, const char* flaw) {
  if (!right)
    throw std::runtime_error("the shop's offer " + std::to_string(offer.id) + " (" + offer.name + ") " +
                             flaw);
}

// Ids need to differ only within one shop, as purchases are counted by currency and id.
void checkShop(const std::vector<ShopOffer>& offers) {
  std::set<std::uint16_t> ids;
  for (const ShopOffer& offer : offers) {
    checkOffer(offer.id != 0 && ids.insert(offer.id).second, offer, "needs an id of its own");
    // A price of 0 is refused at any step, not just the first.
    checkOffer(!offer.prices.empty() && !std::ranges::count(offer.prices, 0), offer,
               "has a step without a price");
    // Called for its refusal alone: a name that is no period throws here.
    periodNamed(offer.period);
  }
}

// With up to two places, and none that is 0.
std::string packPercent(std::uint64_t part, std::uint64_t all) {
  char text[16];
  // Rounds to hundredths of a percent, and `%g` drops zeros at the end: 7 of 8 gives 87.5, and 1
  // of 3 gives 33.33. `all` must not be 0.
  std::snprintf(text, sizeof text, "%g", std::round(10'000.0 * part / all) / 100);
  return text;
}

}  // namespace

rules::PriceSteps ShopOffer::steps() const {
  rules::PriceSteps steps;
  // Steps are numbered from 1, so prices of 10 and 15 become step 1 at 10 and step 2 at 15.
  for (std::uint16_t step = 0; const std::uint16_t price : prices) steps[++step] = price;
  return steps;
}

void ShopOffers::check(const gdTable& tables) const {
  for (const auto* shop : {&shop_dia, &shop_coin, &shop_card}) checkShop(*shop);
  for (const ShopOffer& offer : shop_dia) {
    checkOffer(offer.stamina_recovery != 0 && offer.goods.empty(), offer, "has to give stamina, and no more");
    checkOffer(tables.Item.Item(offer.icon_item_id), offer, "has the icon of an unknown item");
  }
  for (const ShopOffer& offer : shop_coin) {
    checkOffer(!offer.goods.empty(), offer, "gives nothing");
    for (const auto& goods : offer.goods) {
      checkOffer(iconOfGoods(tables, goods).has_value(), offer, "has unknown goods");
      // A purchase multiplies this by up to 65'535 pieces. With 9'999 that makes 655'284'465,
      // which still fits in 32 bits.
      checkOffer(goods.num >= 1 && goods.num <= 9'999, offer, "has to give 1 to 9999 of each of its goods");
    }
  }
  for (const ShopOffer& pack : shop_card) {
    int cards = 0;
    for (const auto& row : tables.CardPackList) {
      if (row.card_pack_grp_id != pack.card_pack_grp_id) continue;
      checkOffer(tables.SpCard.Item(row.spcard_id), pack, "lists an unknown card");
      checkOffer(row.weight != 0, pack, "lists a card that never comes");
      ++cards;
    }
    // `cards` counts the rows of the pack's group. A group that isn't in the table leaves it at 0,
    // and drawing from it would fail.
    checkOffer(cards != 0 && pack.card_num != 0, pack, "gives nothing");
  }
}

// Companions and blocks may awaken, for which the shop has no show.
std::optional<std::uint32_t> iconOfGoods(const gdTable& tables, const bsNetResCommonReward& goods) {
  using Goods = Table::eID_ResourceCategory;
  const auto iconIn = [&](const auto& rows) {
    const auto* row = rows.Item(goods.value);
    // An id of 0 counts as unknown even if the table has such a row.
    return row && goods.value != 0 ? std::optional(row->icon) : std::nullopt;
  };
  switch (goods.type) {
    case Goods::eItem:
      return iconIn(tables.Item);
    case Goods::eCode:
      return iconIn(tables.Code);
    case Goods::eEquip:
      return iconIn(tables.Equip);
    case Goods::eInchip:
      return iconIn(tables.Inchip);
    case Goods::eSpCard:
      return iconIn(tables.SpCard);
    default:
      // `check` takes a missing icon for unknown goods, so a kind without a case here can't be
      // sold for coins.
      return std::nullopt;
  }
}

std::uint16_t drawCard(const gdTable& tables, std::uint16_t card_pack_grp_id, std::mt19937_64& chance) {
  const auto weight = [&](const auto& row) {
    // Rows of other groups weigh nothing. In a group with weights 7 and 1, the first card has 7
    // chances in 8.
    return row.card_pack_grp_id == card_pack_grp_id ? row.weight : 0;
  };
  const auto* row = pick(tables.CardPackList, weight, chance);
  require(row, eStatusCodeTable::SC_InternalServerError);
  return row->spcard_id;
}

std::string describePack(const gdTable& tables, const ShopOffer& pack) {
  std::map<int, std::uint64_t> weights;  // by rarity
  std::uint64_t all = 0;
  for (const auto& row : tables.CardPackList) {
    const auto* card = tables.SpCard.Item(row.spcard_id);
    // Passes over what `check` would refuse, so that a pack can be described without relying on
    // it.
    if (row.card_pack_grp_id != pack.card_pack_grp_id || !card || !row.weight) continue;
    // Cards of the same rarity are added up, and the map puts the rarities in rising order.
    weights[card->rarity] += row.weight;
    all += row.weight;
  }
  std::string text = say(tables, Text::SHOP_PACK_SIZE, pack.name, pack.card_num);
  for (int told = 0; const auto& [rarity, weight] : weights)
    text += (told++ % 2 ? "　★" : "\n★") + std::to_string(rarity) + "：" + packPercent(weight, all) + "％";
  return text;
}

}  // namespace server
