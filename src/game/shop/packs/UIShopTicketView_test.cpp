/*
 * Plays through the card pack shop as a player would, from the strip of packs over the
 * confirmation and the opening to the drawn cards. The fixture leads from the top of the shop to
 * the strip, where each test starts and finds its way by the names of objects in the layout. Lost
 * replies, a refused purchase, too few tickets, an empty shop and missing pictures are tried as
 * well. The last test goes past the screens and compares the server's draws with the weights in
 * the tables.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <set>

#include "data/gdShop.h"
#include "data/gdUserData.h"
#include "protocol/Shop.h"
#include "server/shop/ShopOffers.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_SpCard.h"
#include "tests/tools/LostReply.h"

namespace {

using testing::HasSubstr, testing::IsEmpty;

struct PackShop : testing::Test {
  PackShop() { game.tap("shop_button04"); }

  void nextPack() {
    game.drag("scroll/scrollview", {390, 0});
    game.frames(20);
  }
  // The layout belongs to the running opening and goes with it, so finding it tells whether the
  // pack is still being opened.
  bool isOpening() { return bool(game.find("ui_shop_card_pack_01")); }
  std::string tickets() { return game.text("own_data/label_num"); }
  // An ASSERT in a helper leaves the helper and not the test, so the steps after a failed skip
  // still run.
  void skip() {
    game.press({480, 360});
    ASSERT_FALSE(isOpening());
  }

  Playing game{Veteran, View::UIShopTop};
};

TEST_F(PackShop, ShowsWhatAPackHoldsAndOpensIt) {
  game.look("shop/packs_first");
  nextPack();
  game.look("shop/packs");
  EXPECT_EQ(game.text("item_001/subwin"), "ゆうやけパック（5枚入り）\n★2：40％　★3：45％\n★4：14％　★5：1％");
  EXPECT_EQ(game.text("anchor_bottom"), "のこり 5 3 交換する");
  game.tap("btn_00");
  game.look("shop/pack_cards");
  // The button for buying again belongs to the result and must not be there in the plain list.
  EXPECT_FALSE(game.reaches("btn00_shop"));
  game.tap("button_2");
  EXPECT_THAT(game.dialog(), HasSubstr("わきでる泉"));
  game.back();
  game.tap("btn00_s_01");

  game.tap("btn_buy");
  game.look("shop/pack_confirm");
  game.settles = false;
  game.tap("btn_dialog_r_buy");
  game.until([&] { return isOpening(); });
  // The opening shows the cards in the order of this list, and the loop over the names relies on
  // that.
  const auto cards = gdUserData::Shop().ResultSpcardIdList;
  ASSERT_EQ(cards.size(), 5u);
  // Frames are counted from the moment the pack has landed. Each number is the wait since the
  // picture before, so the pictures are taken 0, 16, 31 and 60 frames after it.
  game.until([&] { return game.find("flight")->position().y == 0; });
  for (const auto& [stage, frames] :
       {std::pair{"1_comes", 0}, {"2_shakes", 16}, {"3_tears", 15}, {"4_rises", 29}}) {
    game.frames(frames);
    game.save(std::string("build/tour/shop/opening_") + stage + ".png");  // a look would wait for its end
  }
  // The back key must not end the opening: all five cards are still awaited after it.
  game.back();
  for (const std::uint16_t id : cards) {
    const auto face = game.find("pack_btn/pack/texture");
    // A card is at a width of 0 in its turn and at 1 when it faces the player. Without waiting for
    // 0 first, the card before, still at 1, would be taken for the next.
    game.until([&] { return face->scale().x == 0; });
    game.until([&] { return face->scale().x == 1; });
    game.frames(6);
    EXPECT_EQ(game.text("plate/name"), gdTable::Instance()->SpCard.Item(id)->name);
    game.save("build/tour/shop/opening_5_card.png");
  }
  game.until([&] { return !isOpening(); });
  game.settles = true;
  game.settle();
  EXPECT_EQ(game.view(), View::UIShopTicketList);
  // The buttons count from 0, so five cards end at button_4.
  EXPECT_TRUE(game.reaches("button_4"));
  EXPECT_FALSE(game.reaches("button_5"));
  game.look("shop/pack_result");

  game.tap("btn00_shop");
  game.tap("btn_dialog_r_buy");
  ASSERT_TRUE(isOpening());
  skip();
  // Two packs at 3 tickets each, out of 300.
  EXPECT_EQ(tickets(), "294");
  game.checkStore();
  game.back();
  EXPECT_EQ(game.view(), View::UIShopTicket);
}

// The way back must list the drawn cards without playing the opening again.
TEST_F(PackShop, StillShowsTheCardsAfterAnotherScreen) {
  game.tap("btn_buy");
  game.tap("btn_dialog_r_buy");
  skip();
  game.open(View::UIItemListView);
  game.back();
  EXPECT_FALSE(isOpening());
  EXPECT_TRUE(game.reaches("button_2"));
}

TEST_F(PackShop, GoesBackToTheStripWhenThePackIsSoldOut) {
  nextPack();
  nextPack();
  game.tap("btn_buy");
  tapAndSendTwice(game, "btn_dialog_r_buy", endpoints::ShopCard);
  skip();
  EXPECT_EQ(game.view(), View::UIShopTicketList);
  // The third pack holds ten cards and costs 5, so one payment leaves 295 although the request
  // went out twice.
  EXPECT_TRUE(game.reaches("button_9"));
  EXPECT_EQ(tickets(), "295") << "the reply was lost, and the pack paid once";
  EXPECT_EQ(gdUserData::Shop().ItemCard.UShopItem.find(3)->buy_cnt, 1u);
  game.checkStore();

  game.tap("btn00_shop");
  game.tap("btn_dialog_r_buy");
  skip();
  EXPECT_EQ(tickets(), "290");
  // Two of this pack have been bought by now. The third try is refused, which leads back to the
  // strip, where the third page, item_002, is gone.
  game.tap("btn00_shop");
  game.tap("btn_dialog_r_buy");
  game.answer();
  EXPECT_EQ(game.view(), View::UIShopTicket);
  EXPECT_FALSE(game.find("item_002"));
  game.back();
  EXPECT_EQ(game.view(), View::UIShopTop);
}

TEST_F(PackShop, OpensTheLastPackOnceWhenTheReplyIsLost) {
  nextPack();
  nextPack();
  game.tap("btn_buy");
  game.tap("btn_dialog_r_buy");
  skip();
  game.tap("btn00_shop");
  tapAndSendTwice(game, "btn_dialog_r_buy", endpoints::ShopCard);
  ASSERT_TRUE(isOpening());
  skip();
  EXPECT_EQ(gdUserData::Shop().ResultSpcardIdList.size(), 10u);
  // Two packs at 5 each; the second was sent twice and must be paid once.
  EXPECT_EQ(tickets(), "290");
  game.checkStore();
}

TEST_F(PackShop, KeepsThePackInTheMiddleAfterARebuild) {
  nextPack();
  game.tap("btn_buy");
  // The refusal makes the counter rebuild its strip. The second pack has to stay in the middle,
  // and both requests name the same pack, so the next tap buys what the player sees.
  game.failNext(endpoints::ShopCard, {.status = 449});
  game.tap("btn_dialog_r_buy");
  game.answer();
  EXPECT_NEAR(game.find("item_001")->worldPosition().x, game.find("scroll")->worldPosition().x, 0.01);
  game.tap("btn_buy");
  game.tap("btn_dialog_r_buy");
  EXPECT_THAT(game.asked(endpoints::ShopCard), testing::ElementsAre(HasSubstr(":2"), HasSubstr(":2")));
}

TEST_F(PackShop, SendsNothingWithoutTickets) {
  // The pack costs 3, so with 2 tickets StartBuy ends at CanPay, before the confirmation and
  // before a request.
  game.change([](server::Call& call) { call.player.u_status.card_ticket = 2; });
  nextPack();
  game.tap("btn_buy");
  game.answer(Dialog::TICKET_SHORTAGE);
  EXPECT_THAT(game.asked(endpoints::ShopCard), IsEmpty());
}

TEST_F(PackShop, HasButtonsThatDoNothingWithoutPacks) {
  // The strip is filled when the view starts, so the counter is left before the offers are taken
  // away and entered again afterwards.
  game.back();
  gdUserData::Shop().ItemCard = {};
  game.tap("shop_button04");
  game.look("shop/packs_empty");
  EXPECT_EQ(tickets(), "300");
  for (const char* button : {"btn_00", "btn_buy"}) game.tap(button);
  EXPECT_EQ(game.view(), View::UIShopTicket);
  EXPECT_EQ(game.dialog(), "");
}

TEST_F(PackShop, OpensToTheEndWithoutThePictures) {
  auto& cards = gdTable::Instance()->SpCard;
  for (std::uint16_t id = 1; cards.Item(id); ++id) {
    auto card = *cards.Item(id);
    card.card_res = 999'999'999;
    cards.AddParam(card);
  }
  game.expectsErrors = true;
  game.tap("btn_buy");
  game.tap("btn_dialog_r_buy");
  ASSERT_TRUE(isOpening());
  game.until([&] { return !isOpening(); });
  game.settle();
  EXPECT_TRUE(game.reaches("button_0"));
  game.back();
  EXPECT_EQ(game.view(), View::UIShopTicket);
}

TEST_F(PackShop, HoldsEveryCardAndDrawsEachAsOftenAsItWeighs) {
  constexpr int draws = 20'000;
  const gdTable& tables = *gdTable::Instance();
  // The fixed seed makes the draws the same in each run, so the test can't fail by chance now and
  // then.
  std::mt19937_64 chance(22);
  std::set<int> seen;
  for (const gdMShopItem& pack : gdUserData::Shop().ItemCard.MShopItem) {
    std::map<int, double> weights, counts;
    double all = 0;
    // The assignment gives the weight on to the sum, so one pass fills both. It needs a card to
    // stand once in a pack: a second row would replace the weight while the sum still grew.
    for (const auto& row : tables.CardPackList)
      if (row.card_pack_grp_id == pack.card_pack_grp_id) all += weights[row.spcard_id] = row.weight;
    for (int i = 0; i < draws; ++i) ++counts[server::drawCard(tables, pack.card_pack_grp_id, chance)];
    EXPECT_EQ(counts.size(), weights.size());
    for (const auto& [id, weight] : weights) {
      const double share = weight / all;
      // A count may miss its mean by five standard deviations. For a share of 0.01 that is 200
      // expected, a deviation of about 14, and so 70 either way.
      EXPECT_NEAR(counts[id], draws * share, 5 * std::sqrt(draws * share * (1 - share))) << id;
      seen.insert(id);
    }
  }
  // A card that is in no pack on sale could never be drawn, and fails here by its name.
  for (const auto& card : tables.SpCard) EXPECT_TRUE(seen.contains(card.spcard_id)) << card.name;
}

}  // namespace
