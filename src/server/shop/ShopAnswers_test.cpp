/*
 * Runs the shops through a test server with a small content of known prices, and moves `now` to
 * see when counts begin anew. The fixture enters as player A with a known purse and asks for the
 * list once, since nothing can be bought before that. The expected statuses and balances follow
 * from the prices in the fixture, so a change there changes the numbers in the tests.
 */
#include "protocol/Shop.h"
#include "server/Server_test.h"
#include "server/Stamina.h"
#include "server/shop/ShopOffers.h"
#include "tables/rows/M_CardPackList.h"

namespace {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

struct ShopTest : ServerTest {
  // It is Saturday noon.
  ShopTest() {
    tables = [](gdTable& all) {
      TestWorld::fill(all);
      all.CardPackList.AddParam({.card_list_id = 1, .card_pack_grp_id = 1, .spcard_id = 1, .weight = 7});
      all.CardPackList.AddParam({.card_list_id = 2, .card_pack_grp_id = 1, .spcard_id = 2, .weight = 1});
      // Group 2 has only a card of weight 0, and group 3 has no row at all. The test of flawed
      // content needs both.
      all.CardPackList.AddParam({.card_list_id = 3, .card_pack_grp_id = 2, .spcard_id = 1, .weight = 0});
    };
    // Coin offer 4 ended at 11:00, an hour before the tests' noon, so it is in the content but
    // never on sale. Offer 1 is daily, 3 is weekly, and 2 has no period.
    content.set(R"({
      "shop_dia": [{"id": 1, "stamina_recovery": 100, "icon_item_id": 101, "prices": [3, 4]}],
      "shop_coin": [
        {"id": 1, "goods": [{"type": 6, "value": 101, "num": 2}], "prices": [10, 15], "period": "daily", "max_buy_cnt": 3},
        {"id": 2, "goods": [{"type": 6, "value": 101, "num": 1}, {"type": 5, "value": 9, "num": 2}], "prices": [60]},
        {"id": 3, "goods": [{"type": 3, "value": 101, "num": 1}], "prices": [30], "period": "weekly"},
        {"id": 4, "goods": [{"type": 4, "value": 1, "num": 1}], "prices": [1], "ed_date": "2026-01-10 11:00:00"}],
      "shop_card": [{"id": 1, "card_num": 4, "card_pack_grp_id": 1, "prices": [2]}]})");
    restart();
    enter("A");
    change([](server::Call& call) {
      auto& status = call.player.u_status;
      status.rovar_coin = 100, status.card_ticket = 3, status.free_dia = 5, status.dia = 6;
    });
    list();
  }

  ShopListResultProtocol::BODY list() {
    return send<ShopListResultProtocol>("shop/list", ShopListRequestBody{});
  }
  int buyGoods(std::uint16_t id, std::uint32_t count) {
    return post("shop/coin", toJson(ShopCoinRequestBody{id, count})).status;
  }
  // Asks for the list, so it also renews whatever is due. The reply is held in a variable because
  // the loop walks through a part of it.
  std::vector<int> boughtOffers() {
    std::vector<int> ids;
    for (const auto reply = list(); const auto& count : *reply.u_shop_item_coin)
      ids.push_back(count.shop_item_coin_id);
    return ids;
  }
};

TEST_F(ShopTest, CountsBeginAnewWithTheirDayOrWeekWhenTheListIsAskedFor) {
  EXPECT_EQ(buyGoods(1, 2), 200);
  EXPECT_EQ(buyGoods(2, 1), 200);
  // Of the 100 coins, 25 went for two of offer 1 (10 and 15) and 60 for offer 2. The 15 left would
  // not pay the 30 of offer 3.
  change([](server::Call& call) { call.player.u_status.rovar_coin += 100; });
  EXPECT_EQ(buyGoods(3, 1), 200);
  const auto offers = *list().m_shop_item_coin;
  ASSERT_EQ(offers.size(), 3u);
  EXPECT_EQ(offers[0].ed_date.text(), "2026-01-10 23:59:59");
  // The week runs from Monday the 5th to Sunday the 11th.
  EXPECT_EQ(offers[2].op_date.text(), "2026-01-05 00:00:00");
  EXPECT_EQ(offers[2].ed_date.text(), "2026-01-11 23:59:59");

  now = DateTime::of(2026, 1, 11);
  logIn("A");
  EXPECT_EQ(buyGoods(1, 1), 449);
  // The second try shows that a refusal doesn't renew the counts. Only the list in the next line
  // does.
  EXPECT_EQ(buyGoods(1, 1), 449);
  EXPECT_THAT(boughtOffers(), ElementsAre(2, 3));
  // The 85 coins left from yesterday less 10: the daily count is back at 0, so the price begins at
  // the first step again.
  EXPECT_EQ(send<ShopCoinResultProtocol>("shop/coin", ShopCoinRequestBody{1, 1}).u_status->rovar_coin, 75u);

  now = DateTime::of(2026, 1, 12);
  logIn("A");
  // Monday ends the week of offer 3 and the day of offer 1. Offer 2 has no period, so its count
  // stays for good.
  EXPECT_THAT(boughtOffers(), ElementsAre(2));
}

TEST_F(ShopTest, AClockThatWasAheadSellsOutNothingForLonger) {
  change([](server::Call& call) { call.player.u_status.rovar_coin = 1000; });
  const DateTime today = now;
  now = now + TimeSpan::days(5 * 365);
  logIn("A");
  list();
  EXPECT_EQ(buyGoods(1, 3), 200);
  EXPECT_EQ(buyGoods(3, 1), 200);
  now = today;
  logIn("A");
  // The counts were last renewed years ahead, and going back to today still begins them anew.
  EXPECT_THAT(boughtOffers(), IsEmpty());
  // Three is the whole daily limit of offer 1, so this would fail if any of the earlier three
  // still counted.
  EXPECT_EQ(buyGoods(1, 3), 200);
  EXPECT_EQ(buyGoods(3, 1), 200);

  // Within the week only the day counts anew.
  now = now - TimeSpan::days(2);
  logIn("A");
  // Thursday is another day than Saturday but lies in the same week, so offer 1 is renewed and
  // offer 3 is not.
  EXPECT_THAT(boughtOffers(), ElementsAre(3));
}

TEST_F(ShopTest, ARefusalChangesNothing) {
  // The cases follow the order of the checks. Offer 9 doesn't exist, yet a bad count is answered
  // first, with 400. Six of offer 3 cost more than the purse holds, but the limit on the goods is
  // met before the payment, hence 463. Four of them fit and fail on the money alone.
  const struct {
    std::uint16_t id;
    std::uint32_t count;
    int status;
  } cases[] = {{9, 0, 400}, {9, 65'536, 400}, {9, 1, 449}, {4, 1, 449},
               {1, 4, 449}, {2, 2, 452},      {3, 6, 463}, {3, 4, 400}};
  const std::string before = toJson(player());
  for (const auto& one : cases)
    EXPECT_EQ(buyGoods(one.id, one.count), one.status) << one.id << " " << one.count;
  // The case of four pieces is refused after the goods were given, so this also shows that a
  // delivery is undone.
  EXPECT_EQ(toJson(player()), before);
  EXPECT_THAT(boughtOffers(), IsEmpty());
}

TEST_F(ShopTest, StaminaTakesFreeDiamondsFirstAndStopsAtTheMost) {
  const auto status = *send<ShopDiaResultProtocol>("shop/dia", ShopDiaRequestBody{1, 2}).u_status;
  EXPECT_EQ(status.free_dia, 0u);
  // Two pieces cost 3 and 4. The 5 free diamonds go first, and the other 2 come out of the 6 paid
  // ones.
  EXPECT_EQ(status.dia, 4);
  EXPECT_EQ(status.stamina + status.stamina_over, 230u);
  EXPECT_EQ(post("shop/dia", toJson(ShopDiaRequestBody{1, 2})).status, 400);

  change([](server::Call& call) { server::addStamina(call.player.u_status, 999, call.now); });
  // The purse is as short as in the purchase before, but being full is complained of first.
  EXPECT_EQ(post("shop/dia", toJson(ShopDiaRequestBody{1, 2})).status, 456);
}

TEST_F(ShopTest, APackGivesWhatItTellsOf) {
  const auto reply = send<ShopCardResultProtocol>("shop/card", ShopCardRequestBody{1});
  EXPECT_EQ(reply.result_spcard_id_list->size(), 4u);
  EXPECT_EQ(reply.u_status->card_ticket, 1u);
  for (const auto& card : *reply.u_spcard)
    EXPECT_EQ(card.num,
              std::ranges::count(*reply.result_spcard_id_list, card.spcard_id) + (card.spcard_id == 1));
  EXPECT_EQ(post("shop/card", toJson(ShopCardRequestBody{1})).status, 400);
}

TEST_F(ShopTest, FlawedContentKeepsTheServerFromStarting) {
  // The two diamond offers with the same id give no stamina either. They are still refused for the
  // id, because the checks common to all shops run before those of a single shop.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"shop_coin": [{"id": 1, "goods": [{"type": 6, "value": 101, "num": 1}], "prices": [1, 0, 3]}]})",
       "step"},
      {R"({"shop_coin": [{"id": 1, "goods": [{"type": 6, "value": 999, "num": 1}], "prices": [1]}]})",
       "unknown goods"},
      {R"({"shop_coin": [{"id": 1, "goods": [{"type": 1, "value": 5, "num": 1}], "prices": [1]}]})",
       "unknown goods"},
      {R"({"shop_dia": [{"id": 1, "prices": [1]}, {"id": 1, "prices": [1]}]})", "id of its own"},
      {R"({"shop_dia": [{"id": 1, "prices": [1], "period": "monthly"}]})", "no period"},
      {R"({"shop_card": [{"id": 1, "card_num": 1, "card_pack_grp_id": 2, "prices": [1]}]})", "never comes"},
      {R"({"shop_card": [{"id": 1, "card_num": 1, "card_pack_grp_id": 3, "prices": [1]}]})", "gives nothing"},
  };
  for (const auto& [members, flaw] : cases) {
    server::Content flawed = content;
    flawed.set(members);
    EXPECT_THAT([&] { flawed.check(world->tables); },
                testing::ThrowsMessage<std::runtime_error>(HasSubstr(flaw)));
  }
}

}  // namespace
