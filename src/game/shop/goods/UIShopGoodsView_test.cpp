/*
 * Plays the shop through its screens against a test server, by taps and by the texts that are then
 * seen. The tests go through View::UIShopTop to a counter, because the top view fetches the offers
 * and the counters just read them. Customer gives the known balances from which the expected
 * numbers follow, and orderGoods walks a coin purchase up to its confirmation. Some tests change
 * the server, the clock or the stored offers halfway, to reach states the screens alone would not.
 */
#include <gmock/gmock.h>

#include "app/device/UUID.h"
#include "data/gdItem.h"
#include "data/gdShop.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "game/missions/select/UINormalMissionStaminaDialog2.h"
#include "protocol/Shop.h"
#include "server/Call.h"
#include "server/Stamina.h"
#include "tables/gdTable.h"
#include "tests/tools/LostReply.h"
#include "ui/common/RewardCategory.h"
#include "ui/list/UIListBase.h"
#include "ui/web/WebView.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using testing::EndsWith, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

// With 100 coins and 8 diamonds.
void Customer(server::Call& call) {
  // Comes first, so that the balances below have the last word.
  Newcomer(call);
  call.player.u_status.rovar_coin = 100;
  call.player.u_status.free_dia = 8;
}

// Up to the confirmation, or to what comes in its place.
void orderGoods(Playing& game, const std::string& row, const std::string& count = "") {
  game.tap(row + "/btn_buy");
  game.tap("btn_dialog_r_sell");
  // Without a count the field keeps the amount it opened with.
  if (!count.empty()) {
    game.typeInto("buy_sell/input", count);
    game.key("Return");
  }
  game.tap("btn_dialog_r_buy");
}

TEST(ShopTop, OpensNoCounterBeforeTheOffersHaveCome) {
  Playing game(Veteran, View::UINormalMissionView);
  // Holds back the reply until the token is dropped, which keeps the top view busy.
  Token slow = game.hold(endpoints::ShopList);
  UINormalMissionStaminaDialog2::Open(24);
  game.tap("btn_dialog_r");
  ASSERT_EQ(game.view(), View::UIShopTop);
  game.find("shop_button03")->get<UICommonButton>()->OnTapButton();  // past the sign that it connects
  game.settle();
  EXPECT_EQ(game.view(), View::UIShopTop);
  slow.drop();
  game.settle();
  game.look("shop/top");
  game.tap("shop_button03");
  EXPECT_EQ(game.view(), View::UIShopCoin);

  game.back();
  // One request for the first visit and one for coming back from the counter.
  EXPECT_EQ(game.asked(endpoints::ShopList).size(), 2u);
  game.back();
  EXPECT_EQ(game.view(), View::UINormalMissionView);
}

// The offer costs 10, then 15, and 20 once four have been bought; five may be had. The test buys
// four and then the last, and so follows price, rest and balance through the steps.
TEST(CoinShop, SellsSeveralAtTheirSteps) {
  Playing game(Customer, View::UIShopTop);
  game.tap("shop_button03");
  game.look("shop/coin");
  EXPECT_EQ(game.text("item_000"), "旅の絵日記 毎日入荷 1 / 1 23 : 59 まで 2026 / 10 のこり 5 交換");
  game.tap("item_000/btn_buy");
  game.look("shop/coin_offer");
  game.tap("btn_dialog_r_sell");
  game.tap("buy_sell/input");
  // More than the 5 that are left, so the field falls back to 5, for 85 in all.
  game.type("9");
  game.key("Return");
  EXPECT_EQ(game.text("buy_sell/input"), "5");
  EXPECT_EQ(game.text("buy_sell/label_num_02"), "85");
  game.look("shop/coin_amount");
  game.back();

  orderGoods(game, "item_000", "4");
  game.look("shop/coin_confirm");
  // Four come to 65, which leaves 35 of the 100 coins.
  EXPECT_EQ(game.text("buy_plural/label_num_01"), "65");
  game.tap("btn_dialog_r_buy");
  game.look("shop/coin_done");
  EXPECT_THAT(game.text("buy"), EndsWith("交換前 100 枚 交換後 35 枚"));
  game.tap("btn00_m");
  EXPECT_EQ(game.text("item_000/subwin"), "20 のこり 1");
  EXPECT_EQ(game.text("own_data"), "35 枚");
  EXPECT_EQ(gdUserData::Item().GetItem(104)->num, 4u);
  // The purchase brought the new rest and price without a second fetch of the list.
  EXPECT_EQ(game.asked(endpoints::ShopList).size(), 1u);
  game.checkStore();

  orderGoods(game, "item_000");
  game.look("shop/coin_confirm_one");
  game.tap("btn_dialog_r_buy");
  game.tap("btn00_m");
  // The fifth was the last, so its row is gone and the next offer has moved up.
  EXPECT_THAT(game.text("item_000"), StartsWith("おにぎり"));

  const auto list = game.find("item_000")->getInParents<UIListBase>();
  // A purchase rebuilds the list, which must not throw the player back to its top. The fifth one
  // cost 20, so 15 coins remain for this.
  list->SetScrollPosition(200);
  game.frames(2);
  orderGoods(game, "item_003");
  game.tap("btn_dialog_r_buy");
  game.tap("btn00_m");
  EXPECT_EQ(list->ScrollPosition(), 200);
}

TEST(CoinShop, TellsOfANewDayAndShowsItsPrices) {
  Playing game(Customer, View::UIShopTop);
  game.tap("shop_button03");
  orderGoods(game, "item_000");
  game.tap("btn_dialog_r_buy");
  game.tap("btn00_m");
  EXPECT_EQ(game.text("item_000/subwin"), "15 のこり 4");

  orderGoods(game, "item_000");
  // The day changes while the confirmation is open, so the price it shows belongs to the day
  // before.
  game.pass(TimeSpan::hours(13));
  game.tap("btn_dialog_r_buy");
  EXPECT_THAT(game.dialog(), HasSubstr("品ぞろえがかわりました"));
  game.answer();
  // The refusal made Buy fetch the list again: the offer is back at its first price with all 5
  // left, and the 90 coins are untouched.
  EXPECT_EQ(game.text("item_000/subwin"), "10 のこり 5");
  EXPECT_EQ(game.text("own_data"), "90 枚");
}

TEST(CoinShop, SellsOnceWhenTheReplyIsLost) {
  Playing game(Customer, View::UIShopTop);
  game.tap("shop_button03");
  orderGoods(game, "item_000");
  // The same purchase reaches the server twice. Sold twice, it would cost 10 and 15 and leave 75
  // coins, not 90.
  tapAndSendTwice(game, "btn_dialog_r_buy", endpoints::ShopCoin);
  EXPECT_THAT(game.text("buy"), EndsWith("交換前 100 枚 交換後 90 枚"));
  game.tap("btn00_m");
  EXPECT_EQ(game.text("item_000/subwin"), "15 のこり 4");
  game.checkStore();
}

TEST(CoinShop, SellsTheLastOnesOnceWhenTheReplyIsLost) {
  Playing game(Customer, View::UIShopTop);
  game.tap("shop_button03");
  // Five use up the limit, so the repeated request finds none left. It must still be answered as
  // the sale it was, with 100 less 85 making 15.
  orderGoods(game, "item_000", "5");
  tapAndSendTwice(game, "btn_dialog_r_buy", endpoints::ShopCoin);
  EXPECT_THAT(game.text("buy"), EndsWith("交換前 100 枚 交換後 15 枚"));
  game.tap("btn00_m");
  EXPECT_THAT(game.text("item_000"), StartsWith("おにぎり"));
  game.checkStore();
}

TEST(CoinShop, RefusesWhatCantBePaidOrCarried) {
  // The first offer gives 3 pieces of equipment, the second a chip whose price falls from 100 to
  // 1. Neither has a limit.
  Playing game(R"({"shop_coin": [
    {"id": 1, "name": "装備", "goods": [{"type": 5, "value": 201, "num": 3}], "prices": [10]},
    {"id": 2, "name": "チップ", "goods": [{"type": 3, "value": 101, "num": 1}], "prices": [100, 1]}]})");
  game.server().addPlayer(UUID::Identifier(), "ナギ");
  game.restartLoggedIn();
  // Leaves 5 places for equipment and none for chips.
  game.change([](server::Call& call) {
    Customer(call);
    call.player.u_status.equip_max = call.player.u_equip.size() + 5;
    call.player.u_status.inchip_max = call.player.u_inchip.size();
  });
  game.open(View::UIShopTop);
  game.tap("shop_button03");
  EXPECT_EQ(game.text("item_000"), "装備 10 交換");
  // Costs 20, which can be paid, but its 6 pieces don't fit into 5 places.
  orderGoods(game, "item_000", "2");
  game.answer(Dialog::SHOP_CAPA_OVER_EQUIP);
  // Costs 100 and 1, one coin more than there is.
  orderGoods(game, "item_001", "2");
  game.answer(Dialog::SHOP_COIN_LACK);
  // A single one passes both checks, so the confirmation opens; backing out there sends nothing.
  orderGoods(game, "item_000");
  game.tap("btn_dialog_l_cansel");
  EXPECT_THAT(game.asked(endpoints::ShopCoin), IsEmpty());

  // Exactly 100 coins are enough. The device doesn't check the room for chips, so this refusal
  // comes from the server.
  orderGoods(game, "item_001");
  game.tap("btn_dialog_r_buy");
  EXPECT_THAT(game.dialog(), HasSubstr("インチップがいっぱい"));
  game.answer();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.text("own_data"), "100 枚");
  game.checkStore();
}

// The player has changed on the server since the device has last heard of him, so that it sees no obstacle.
TEST(Shop, TellsOfEachRefusalOfTheServerAndChangesNothing) {
  using Status = bsNetResCommonStatus;
  // Each case names the counter, a part of the message, and the change that makes the server
  // refuse: 9 coins for a price of 10, no places, no diamonds, or stamina already at 999.
  const struct {
    const char *counter, *says;
    void (*meanwhile)(Status&);
  } cases[] = {
      {"shop_button03", "うまくつたわりませんでした", [](Status& status) { status.rovar_coin = 9; }},
      {"shop_button03", "装備がいっぱい", [](Status& status) { status.equip_max = 0; }},
      {"shop_button02", "うまくつたわりませんでした", [](Status& status) { status.free_dia = 0; }},
      {"shop_button02", "これ以上、持てません",
       [](Status& status) { status.stamina_over = 999 - status.stamina; }},
  };
  Playing game(R"({
    "shop_dia": [{"id": 1, "name": "ひと休み", "stamina_recovery": 30, "icon_item_id": 201, "prices": [1, 2]}],
    "shop_coin": [{"id": 1, "name": "セット", "prices": [10, 20],
                   "goods": [{"type": 6, "value": 101, "num": 1}, {"type": 5, "value": 201, "num": 1}]}]})");
  game.server().addPlayer(UUID::Identifier(), "ナギ");
  game.restartLoggedIn();
  // Applies a change on the server and returns the player's goods and balances as one string. With
  // a change that does nothing it just reads them.
  const auto onServer = [&](const std::function<void(Status&)>& how) {
    std::string all;
    game.server().change(game.playerId(), [&](server::Call& call) {
      how(call.player.u_status);
      const Status& status = call.player.u_status;
      all = toJson(call.player.u_item) + toJson(call.player.u_equip) +
            formatText(" {0} {1} {2}", status.rovar_coin, status.free_dia, status.stamina_over);
    });
    return all;
  };
  for (const auto& [counter, says, meanwhile] : cases) {
    // Sets the player up anew for each case, so that the change of the last one doesn't linger.
    // The 100 places keep the device from objecting itself.
    game.change([](server::Call& call) {
      Customer(call);
      call.player.u_status.equip_max = 100;
    });
    game.open(View::UIShopTop);
    game.tap(counter);
    // Kept to show later that a refusal leaves the row as it was.
    const std::string row = game.text("item_000");
    if (game.view() == View::UIShopCoin) {
      orderGoods(game, "item_000");
    } else {
      // Stamina has one question before the confirmation, and no amount to choose.
      game.tap("item_000/btn_buy");
      game.answer();
    }
    // Changed when the confirmation is already open, and on the server alone. The string is taken
    // after the change, so that it differs later only if the purchase itself did something.
    const std::string before = onServer(meanwhile);
    game.tap("btn_dialog_r_buy");
    EXPECT_THAT(game.dialog(), HasSubstr(says));
    game.answer();
    EXPECT_EQ(game.dialog(), "") << says;
    EXPECT_EQ(game.text("item_000"), row) << says;
    EXPECT_EQ(onServer([](Status&) {}), before) << says;
    game.leave();
  }
}

TEST(Shop, ShowsTheBalanceAtACounterWithoutOffers) {
  Playing game(Customer, View::UIShopTop);
  for (const auto& [counter, name, balance] : {std::tuple("shop_button02", "shop/dia_empty", "8 個"),
                                               {"shop_button03", "shop/coin_empty", "100 枚"}}) {
    // Emptied in each round, because going back to the top fetches the offers again. The counter
    // doesn't ask for them itself.
    gdUserData::Shop() = {};
    game.tap(counter);
    game.look(name);
    EXPECT_EQ(game.text("scroll"), "");
    EXPECT_EQ(game.text("own_data"), balance);
    game.back();
  }
}

TEST(CoinShop, OrdersAndFiltersWhatTheServerSent) {
  Playing game(Customer, View::UIShopTop);
  gdShopItem& shop = gdUserData::Shop().ItemCoin;
  // A copy, since the catalogue it comes from is cleared next.
  const gdMShopItem model = *shop.MShopItem.find(7);
  shop = {};
  // Ids 1 to 6 get these places in turn. The fifth is not on sale yet, the sixth is over, and the
  // second has a price for step 2 alone.
  for (std::uint16_t id = 0; const int sort_no : {0, 5, 5, 9, 20, 21}) {
    gdMShopItem offer = model;
    offer.shop_item_id = ++id, offer.sort_no = sort_no, offer.name = std::to_string(id);
    if (id == 5) offer.op_date = DateTime::of(2026, 1, 2);
    if (id == 6) offer.ed_date = DateTime::of(2026, 1, 1);
    shop.MShopItem.set(offer);
    shop.MPriceStep[id] = {{id == 2 ? 2 : 1, 7}};
  }
  // The stored offers were replaced after the top view had fetched its own, so the counter shows
  // these.
  game.tap("shop_button03");
  std::string rows;
  for (const char* row : {"item_000", "item_001", "item_002", "item_003"}) rows += game.text(row) + ", ";
  // Place 0 leads, then 9, then the two fives with the higher id first. The second offer has no
  // price and shows 0.
  EXPECT_EQ(rows, "1 7 交換, 4 7 交換, 3 7 交換, 2 0 交換, ");
  // Its button is disabled, so no dialog opens.
  game.tap("item_003/btn_buy");
  EXPECT_EQ(game.dialog(), "");
}

TEST(CoinShop, DescriptionsNameWhatIsGiven) {
  Playing game(Customer, View::UIShopTop);
  // Keeps the loop below from passing on an empty or shortened list.
  ASSERT_EQ(gdUserData::Shop().ItemCoin.MShopItem.size(), 16u);
  for (const gdMShopItem& offer : gdUserData::Shop().ItemCoin.MShopItem) {
    std::string goods;
    for (const auto& one : gdUserData::Shop().ItemList.at(offer.shop_item_grp_id))
      goods += (goods.empty() ? "" : "、") + RewardCategory::GetName(one.type, one.value, 0) + "×" +
               std::to_string(one.num);
    // The first line of a description has to list the goods of its group, each with its number and
    // joined in their order.
    EXPECT_EQ(offer.description.substr(0, offer.description.find('\n')), goods);
  }
}

// Follows one sale, and then the two things that end a purchase before anything is sent: too few
// diamonds and full stamina.
TEST(DiaShop, SellsStaminaWhileThereAreDiamondsAndRoom) {
  Playing game(Customer, View::UIShopTop);
  const auto stamina = [] { return gdUserData::General().Stamina() + gdUserData::General().StaminaOver(); };
  const auto before = stamina();
  game.tap("shop_button02");
  game.look("shop/dia");
  game.tap("item_001/btn_buy");
  game.look("shop/dia_offer");
  game.answer();
  game.look("shop/dia_confirm");
  game.tap("btn_dialog_r_buy");
  EXPECT_THAT(game.dialog(), HasSubstr(std::to_string(before + 100)));
  game.tap("btn_dialog_close");
  EXPECT_EQ(stamina(), before + 100);
  // The next one costs 4. The first has taken 3 of the 8 diamonds, so 5 are left.
  EXPECT_EQ(game.text("item_001/subwin"), "4");
  EXPECT_EQ(game.text("own_data"), "5 個");
  game.checkStore();

  game.tap("item_002/btn_buy");
  game.answer();
  // This offer costs more than those 5, which is told before any confirmation.
  game.answer(Dialog::SHOP_DIA_LACK);
  // Fills the stamina up, so that the next offer ends at its first dialog.
  game.change([](server::Call& call) { server::addStamina(call.player.u_status, 999, call.now); });
  game.tap("item_000/btn_buy");
  game.tap("btn_dialog_close");
  EXPECT_EQ(game.dialog(), "");
  // Just the one sale has reached the server.
  EXPECT_EQ(game.asked(endpoints::ShopDia).size(), 1u);

  // This button is active at the diamond counter alone, and opens a web page.
  game.tap("btn00_s_01");
  EXPECT_THAT(game.find("DialogHolder")->getInChildren<WebView>()->address(), EndsWith("trade.html"));
}

}  // namespace
