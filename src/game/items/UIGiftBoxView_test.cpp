/*
 * Plays the gift box against a server that the tests can make refuse, stall or lose a reply. Each
 * test starts as a chosen player, taps a row or the button for a whole tab, and answers the
 * dialogs in the order in which they come. Afterwards it compares the labels, the local user data
 * and sometimes the requests that were sent. The numbers belong together: what the badges, the
 * dialogs and the stock say has to add up to the gifts that the box began with.
 */
#include <gmock/gmock.h>

#include "data/gdGiftBox.h"
#include "data/gdHome.h"
#include "data/gdItem.h"
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "game/units/awakening/Awakenings_test.h"
#include "protocol/Box.h"
#include "server/Rewards.h"
#include "tests/tools/LostReply.h"
#include "ui/list/UIListBase.h"

using testing::HasSubstr;
using testing::IsEmpty;

TEST(GiftBox, GivesWhatIsTapped) {
  Playing game(Veteran, View::UIGiftBoxView);
  game.look("items/gift_box");
  EXPECT_EQ(game.text("gift_box_list_000"),
            "大きなおにぎり×3 港の食堂からの、さしいれです。 2026 / 01 / 01 04 : 43 うけとる");
  game.tap("gift_box_list_000/…/btn_list_00");
  game.look("items/gift_box_received");
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE, {"大きなおにぎり×3"}});
  // The box began with 17 gifts, and one of them is taken.
  EXPECT_EQ(game.text("stock"), "16 / 200");
  EXPECT_EQ(gdUserData::Item().GetItem(202)->num, 123u);
  game.checkStore();

  const auto list = game.find("list_scroll/scrollview/grid")->getInParents<UIListBase>();
  list->SetScrollPosition(300);
  game.frames(2);
  game.tap("gift_box_list_003/…/btn_list_00");
  game.answer(Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE);
  EXPECT_EQ(list->ScrollPosition(), 300) << "the next one often stands beside it";
  // A change of tab starts the list from the top, while a gift taken leaves it where it was.
  game.tap("btn_etc");
  EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST(GiftBox, GivesAWholeTabAfterAsking) {
  Playing game(Veteran, View::UIGiftBoxView);
  // All the gifts come first, then the three tabs: 5 + 5 + 7 = 17.
  EXPECT_EQ(game.text("gift"), "17 5 5 7");
  EXPECT_THAT(game.text("gift_box_list_004"), HasSubstr("ドヴィン 30000枚"));
  // Only the first pair names its types, and the braces after it take theirs from it. The loop
  // ends on the unit tab, and what follows it works on that one.
  for (const auto& [tab, first] : {std::pair<std::string, const char*>("item", "大きなおにぎり"),
                                   {"etc", "ダイヤ"},
                                   {"unit", "ノーチェ"}}) {
    game.tap("btn_" + tab);
    game.look("items/gift_box_" + tab);
    EXPECT_THAT(game.text("gift_box_list_000"), HasSubstr(first));
    const auto list = game.find("list_scroll/scrollview/grid")->getInParents<UIListBase>();
    // A drag that begins on a row's button has to move the list and not count as a tap.
    game.drag("gift_box_list_002/…/menu_btn", {0, 100});
    EXPECT_GT(list->ScrollPosition(), 30) << tab;
    list->SetScrollPosition(0);
    game.frames(2);
  }
  EXPECT_THAT(game.text("gift_box_list_001"), HasSubstr("ヒバナ 花火師"));
  game.tap("btn_allget");
  // A refusal gives nothing away: the second time all five gifts of the tab are still there to be
  // received.
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM, Playing::No);
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {5}});
  sitThroughAwakenings(game);
  EXPECT_EQ(game.text("gift"), "12 5 7") << "an empty tab has no badge";
  // On an empty tab the button doesn't even ask. The dialog for an empty box comes only once the
  // other tabs are empty too.
  game.tap("btn_allget");
  EXPECT_EQ(game.dialog(), "");

  game.tap("btn_all");
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  // What is left of the 17 after the five of the unit tab.
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {12}});
  sitThroughAwakenings(game);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.checkStore();
}

TEST(GiftBox, KeepsWhatThereIsNoRoomFor) {
  Playing game(Pauper);
  // There is room for five more pieces of equipment, so the gift of 6 can't be taken at all, and
  // of the two gifts of 5 only one.
  game.change([](server::Call& call) {
    call.player.u_status.equip_max = call.player.u_equip.size() + 5;
    for (const std::uint32_t num : {6, 5, 5})
      post(call, {RewardKind::eEquip, call.player.u_equip.front().equip_id, num}, "ごほうびです。");
  });
  game.open(View::UIGiftBoxView);
  game.tap("gift_box_list_000/…/menu_btn");
  game.answer(Dialog::GIFT_BOX_RECEIVED_FAILURE);
  // The refusal is made on this side, before the server is asked.
  EXPECT_THAT(game.asked(endpoints::BoxGet), IsEmpty());

  // Each of the two fits alone, and the server takes the first.
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_PART_RECEIVED_SUCCESS, {1}});
  // The five places are used up now, so neither the 6 nor the other 5 fits, and two of the three
  // gifts stay.
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_FAILURE);
  EXPECT_EQ(game.text("stock"), "2 / 200");
}

TEST(GiftBox, StaysAsItWasAfterAnError) {
  Playing game(Newcomer, View::UIGiftBoxView);
  game.failNext(endpoints::BoxGet, {.status = 450});
  game.tap("gift_box_list_000/…/btn_list_00");
  game.answer();
  // Leaves time for a late dialog or a late change of the box to show itself.
  game.frames(60);
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.text("stock"), "10 / 200");
}

TEST(GiftBox, CanBeLeftWhileItAsks) {
  Playing game(Newcomer, View::UIGiftBoxView);
  // The reply is held back until the token is dropped. Until then the box has to keep its ten
  // gifts, even though the view is gone.
  Token slow = game.hold(endpoints::BoxGet);
  game.tap("gift_box_list_000/…/btn_list_00");
  game.leave();
  EXPECT_EQ(gdUserData::GiftBox().Box.size(), 10u);
  slow.drop();
  // The reply still reaches the user data without the view, but no dialog tells of it.
  game.until([] { return gdUserData::GiftBox().Box.size() == 9; });
  game.checkStore();
  EXPECT_EQ(game.dialog(), "");
}

TEST(GiftBox, WelcomesANewPlayerAndRemembersWhatItGave) {
  Playing game(Newcomer, View::UIGiftBoxView);
  EXPECT_EQ(game.text("gift"), "10 4 1 5");
  game.look("items/gift_box_welcome");
  game.tap("btn_history");
  game.look("items/gift_history_empty");
  EXPECT_THAT(game.dialog(), HasSubstr("まだ、何もうけとっていません。"));
  game.back();

  game.tap("gift_box_list_001/…/btn_list_00");
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE, {"おにぎり×3"}});
  game.checkStore();
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  // Ten gifts less the one that was taken by itself.
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {9}});
  ASSERT_EQ(gdUserData::Unit().AwakeList.size(), 1u);
  sitThroughAwakenings(game);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.checkStore();
  game.look("items/gift_box_empty");

  game.tap("btn_history");
  const auto& history = gdUserData::GiftBox().BoxHistory;
  // An assertion, because back() must not be called on an empty history.
  ASSERT_EQ(history.size(), 10u);
  // The newest gift stands first, so the one that was taken before the others is at the back.
  EXPECT_EQ(history.back().value, 201u);
  EXPECT_THAT(game.text("gift_history_list_000"), HasSubstr("ドヴィン 3000枚"));
  game.look("items/gift_history");
  game.tap("btn_close");
  EXPECT_EQ(game.dialog(), "");
}

// The server has given everything, but the game never hears of it. After a new start the box must
// be empty, and the gifts must count once: one awakening and not two.
TEST(GiftBox, GivesEachGiftOnceWhenTheReplyIsLost) {
  Playing game(Newcomer, View::UIGiftBoxView);
  game.failNext(endpoints::BoxGet, {.reply = GameServer::Fault::Drop});
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer();  // the connection has failed
  game.restartLoggedIn(View::UIGiftBoxView);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  EXPECT_EQ(gdUserData::Unit().GetUnit(1)->awake_cnt, 1);
  EXPECT_EQ(gdUserData::General().RovarCoin(), 100u);
  game.tap("btn_history");
  EXPECT_EQ(gdUserData::GiftBox().BoxHistory.size(), 10u);
}

TEST(GiftBox, TellsOfAllGiftsAndTheirAwakeningWhenItHadToAskAgain) {
  Playing game(Newcomer, View::UIGiftBoxView);
  game.tap("btn_allget");
  // The same request reaches the server twice. The second reply has to tell of all ten gifts and
  // the awakening, though by then there is nothing left to give.
  tapAndSendTwice(game, "btn_dialog_r", endpoints::BoxGet);
  ASSERT_EQ(game.asked(endpoints::BoxGet).size(), 2u);
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {10}});
  ASSERT_EQ(gdUserData::Unit().AwakeList.size(), 1u);
  sitThroughAwakenings(game);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  EXPECT_EQ(gdUserData::Unit().GetUnit(1)->awake_cnt, 1);
  EXPECT_EQ(gdUserData::General().RovarCoin(), 100u);
  game.checkStore();
}

TEST(GiftBox, KeepsDovinBeyondTheLimitAndPlaysNoOldAwakening) {
  Playing game(Pauper);
  // There is room for exactly 100 Dovin and for no chip. So of the four gifts the 100 Dovin and
  // the companion are received, and the chip and the huge sum stay.
  game.change([](server::Call& call) {
    call.player.u_status.dovin = call.content<server::Limits>().dovin_max - 100;
    call.player.u_status.inchip_max = 0;
    post(call, {RewardKind::eInchip, 101, 1}, "");
    post(call, {RewardKind::eDovin, 0, 999'999'999}, "");
    post(call, {RewardKind::eDovin, 0, 100}, "");
    post(call, {RewardKind::eUnit, 1, 1}, "");
  });
  game.open(View::UIGiftBoxView);
  EXPECT_THAT(game.text("gift_box_list_001"), HasSubstr("ドヴ… 999999999枚")) << "the count stays whole";
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_PART_RECEIVED_SUCCESS, {2}});
  sitThroughAwakenings(game);
  EXPECT_EQ(gdUserData::General().Dovin(), 999'999'999u);

  // The chip is held back without a request; of both the server is asked for the Dovin, and gives none.
  gdUserData::Home().IsBoxChangedFlag = true;
  game.tap("gift_box_list_000/…/btn_list_00");
  game.answer(Dialog::GIFT_BOX_RECEIVED_FAILURE);
  // This request gives nothing, so the awakening of the round before must not be played again.
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_FAILURE);
  EXPECT_EQ(game.text("stock"), "2 / 200");
  game.checkStore();
}
