/*
 * Lists and sells the offers of three shops, each of which is paid with a currency of its own. All
 * three share one `ShopCounts` per player, where a purchase adds to the count that later decides
 * the price step and the limit. A list zeroes the counts whose day or week is over and then moves
 * the dates on. A purchase never does so: once a new day has begun it is refused until the player
 * asks for the list.
 */
#include "protocol/Shop.h"
#include "rules/Recovery.h"
#include "server/Paying.h"
#include "server/Rewards.h"
#include "server/Stamina.h"
#include "server/shop/ShopOffers.h"

// The shops for diamonds, coins and card tickets.
namespace server {
namespace {

using Tender = Table::eID_ResourceCategory;

// What a player has bought, kept by currency and offer id together, since two shops may use the
// same id.
struct ShopCounts {
  static constexpr const char* kind = "shop";
  struct Count {
    std::uint8_t currency = 0;
    std::uint16_t id = 0;
    std::uint32_t buy_cnt = 0;
    RECORD(Count, currency, id, buy_cnt)
  };
  DateTime shop_renewed_date, shop_renewed_week;  // when the daily and the weekly counts last began anew
  std::vector<Count> shop_counts;
  RECORD(ShopCounts, shop_renewed_date, shop_renewed_week, shop_counts)

  bool isDue(Period period, DateTime now) const {
    // Every period but the weekly one is measured against the daily date.
    return isOver(period, period == Period::Weekly ? shop_renewed_week : shop_renewed_date, now);
  }
  // A clock that is set back brings no day twice.
  void renew(DateTime now) {
    if (isDue(Period::Daily, now)) shop_renewed_date = now;
    if (isDue(Period::Weekly, now)) shop_renewed_week = now;
  }
  // Adds a count of 0 if there is none yet. That can move the whole vector, so a reference from an
  // earlier call must not be used after the next one.
  std::uint32_t& of(std::uint8_t currency, std::uint16_t id) {
    for (Count& count : shop_counts)
      if (count.currency == currency && count.id == id) return count.buy_cnt;
    return shop_counts.emplace_back(Count{currency, id}).buy_cnt;
  }
};

// Renews the counts of one shop and writes its part of the list. `own` adds what only its offers have.
template <class Shown, class Step, class Bought>
void listShop(Call& call, std::uint8_t currency, const std::vector<ShopOffer>& offers,
              std::vector<Shown>& shown, std::vector<Step>& steps, std::vector<Bought>& bought, auto own) {
  auto& counts = call.own<ShopCounts>();
  for (auto sort_no = static_cast<std::uint16_t>(offers.size()); const ShopOffer& offer : offers) {
    const Period period = periodNamed(offer.period);
    std::uint32_t& buy_cnt = counts.of(currency, offer.id);
    // Comes before the skip below, so that an offer that is off sale loses its old count too.
    // `renew` moves the date on after this list, and the count would otherwise be kept into the
    // new period.
    if (counts.isDue(period, call.now)) buy_cnt = 0;
    if (!offer.isOnSale(call.now)) continue;

    Shown& one = shown.emplace_back(Shown{offer.id, offer.name, offer.description, offer.pop_comment});
    one.price_type = offer.price_type;
    one.max_buy_cnt = offer.max_buy_cnt;
    // Counts down over the offers that are shown, so the first has the highest number: of four
    // offers with the last off sale, the others get 4, 3 and 2.
    one.sort_no = sort_no--;
    // The dates shown are where the offer's own time and the current period overlap. A daily offer
    // without a nearer end closes at 23:59:59 today.
    one.op_date = std::max(offer.op_date, startOf(period, call.now));
    one.ed_date = std::min(offer.ed_date, endOf(period, call.now));
    // Runs after the common members are set, so it may replace them, as the card shop does with
    // the description.
    own(one, offer);
    // The first number runs on through the whole shop, while `step` begins at 1 for each offer.
    // Prices of 10 and 15 for one offer and 60 for the next give rows 1, 2 and 3, with steps 1, 2
    // and 1.
    for (const auto& [step, price] : offer.steps())
      steps.push_back({static_cast<std::uint16_t>(steps.size() + 1), offer.id, step, price});
    if (buy_cnt != 0) bought.push_back({offer.id, buy_cnt});
  }
}

// `deliver` hands the offer over, or refuses. Too little money is the last thing that is complained of.
void buyOffer(Call& call, std::uint8_t currency, const std::vector<ShopOffer>& offers, std::uint16_t id,
              std::uint32_t count, const std::function<void(const ShopOffer&)>& deliver) {
  using eStatusCodeTable::SC_ResetShop;
  // The upper bound keeps small the products that the callers form with the count.
  require(count >= 1 && count <= 65'535);
  auto& counts = call.own<ShopCounts>();
  const auto offer = std::ranges::find(offers, id, &ShopOffer::id);
  require(!counts.isDue(Period::Daily, call.now), SC_ResetShop);  // a new week is a new day, too
  require(offer != offers.end() && offer->isOnSale(call.now), SC_ResetShop);
  std::uint32_t& bought = counts.of(currency, id);
  // A limit of 0 means none. The sum is made in 64 bits so that it can't wrap: with 2 bought and a
  // limit of 3, another 2 make 4 and are refused.
  require(offer->max_buy_cnt == 0 || std::uint64_t{bought} + count <= offer->max_buy_cnt, SC_ResetShop);

  deliver(*offer);
  // `bought` still has to be the count from before this purchase, as it tells at which step the
  // price begins. With steps of 10 and 15, two pieces cost 25 when none was bought before. If the
  // payment is refused, the goods are already handed over, so a refused call's changes must not be
  // kept.
  pay(call, {currency, rules::stepPrice(offer->steps(), offer->price_type, bought, count)});
  bought += count;
}

}  // namespace

ANSWER(ShopList) {
  const auto& offers = call.content<ShopOffers>();
  auto& counts = call.own<ShopCounts>();
  // There was one date for both.
  if (counts.shop_renewed_week == DateTime()) counts.shop_renewed_week = counts.shop_renewed_date;
  // Filled by the coin shop alone. Each of its goods gets a running number and the id of its
  // offer, which is also the offer's `shop_item_grp_id`.
  auto& allGoods = body.m_shop_item_list.emplace();
  listShop(call, Tender::eDia, offers.shop_dia, body.m_shop_item_dia.emplace(),
           body.m_price_step_dia.emplace(), body.u_shop_item_dia.emplace(),
           [&](auto& shown, const ShopOffer& offer) {
             shown.icon = iconOfGoods(call.tables, {Tender::eItem, offer.icon_item_id}).value_or(0);
             shown.stamina_recovery = offer.stamina_recovery;
           });
  listShop(call, Tender::eRovarCoin, offers.shop_coin, body.m_shop_item_coin.emplace(),
           body.m_price_step_coin.emplace(), body.u_shop_item_coin.emplace(),
           [&](auto& shown, const ShopOffer& offer) {
             // `front` needs at least one of the goods, which `ShopOffers::check` demands of each
             // coin offer.
             shown.icon = iconOfGoods(call.tables, offer.goods.front()).value_or(0);
             shown.shop_item_grp_id = offer.id;
             for (const auto& goods : offer.goods)
               allGoods.push_back({goods, static_cast<std::uint32_t>(allGoods.size() + 1), offer.id});
           });
  listShop(call, Tender::eCardTicket, offers.shop_card, body.m_shop_card.emplace(),
           body.m_price_step_card.emplace(), body.u_shop_card.emplace(),
           [&](auto& shown, const ShopOffer& pack) {
             shown.description = describePack(call.tables, pack);
             shown.card_num = pack.card_num;
             shown.card_pack_grp_id = pack.card_pack_grp_id;
           });
  // Has to stay behind all three lists. Were the dates moved on earlier, `isDue` would find
  // nothing over and the old counts would remain.
  counts.renew(call.now);
}

ANSWER(ShopDia) {
  buyOffer(call, Tender::eDia, call.content<ShopOffers>().shop_dia, sent.shop_item_dia_id, sent.buy_cnt,
           [&](const ShopOffer& offer) {
             auto& status = call.player.u_status;
             // Refuses only a player who is already at the most. Anyone below it may buy, even if
             // the purchase would lead past it.
             require(status.stamina + status.stamina_over < rules::mostStamina,
                     eStatusCodeTable::SC_ExceedItemLimit);
             // The recovery is capped before it is multiplied, which keeps the product small
             // however much an offer gives.
             addStamina(status, std::min(offer.stamina_recovery, rules::mostStamina) * sent.buy_cnt,
                        call.now);
           });
}

// The reply can't tell of the gift box, so there has to be room for all of it.
ANSWER(ShopCoin) {
  buyOffer(call, Tender::eRovarCoin, call.content<ShopOffers>().shop_coin, sent.shop_item_coin_id,
           sent.buy_cnt, [&](const ShopOffer& offer) {
             for (bsNetResCommonReward goods : offer.goods) {
               goods.num *= sent.buy_cnt;
               require(give(call, goods), goods.type == Tender::eInchip
                                              ? eStatusCodeTable::SC_ExceedInchipLimit
                                              : eStatusCodeTable::SC_ExceedEquipLimit);
             }
           });
}

ANSWER(ShopCard) {
  auto& drawn = body.result_spcard_id_list.emplace();
  buyOffer(call, Tender::eCardTicket, call.content<ShopOffers>().shop_card, sent.shop_card_id, 1,
           [&](const ShopOffer& pack) {
             // Cards are drawn one by one and may repeat. `drawn` is the reply's own list, so the
             // player is told of the cards in the order they came.
             while (drawn.size() < pack.card_num) {
               drawn.push_back(drawCard(call.tables, pack.card_pack_grp_id, call.world.chance));
               give(call, {Tender::eSpCard, drawn.back(), 1});
             }
           });
}

}  // namespace server
