#include <gmock/gmock.h>

#include "data/gdGiftBox.h"
#include "data/gdItem.h"
#include "data/gdUserData.h"
#include "server/Rewards.h"
#include "tests/Awakenings.h"
#include "tests/Playing.h"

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
  EXPECT_EQ(game.text("stock"), "11 / 200");
  EXPECT_EQ(gdUserData::Item().GetItem(202)->num, 123u);
  game.checkStore();
}

TEST(GiftBox, GivesAWholeTabAfterAsking) {
  Playing game(Veteran, View::UIGiftBoxView);
  EXPECT_EQ(game.text("gift"), "12 3 2 7");
  EXPECT_THAT(game.text("gift_box_list_004"), HasSubstr("ドヴィン 30000枚"));
  game.tap("btn_unit");
  EXPECT_THAT(game.text("gift_box_list_001"), HasSubstr("ヒバナ 花火師"));
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM, Playing::No);
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {2}});
  sitThroughAwakenings(game);
  EXPECT_EQ(game.text("gift"), "10 3 0 7");
  game.tap("btn_allget");
  EXPECT_EQ(game.dialog(), "");

  game.tap("btn_all");
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {10}});
  sitThroughAwakenings(game);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.checkStore();
}

TEST(GiftBox, KeepsWhatThereIsNoRoomFor) {
  Playing game(Pauper);
  game.change([](server::Call& call) {
    call.player.u_status.equip_max = call.player.u_equip.size() + 5;
    for (const std::uint32_t num : {6, 5, 5})
      post(call, {RewardKind::eEquip, call.player.u_equip.front().equip_id, num}, "ごほうびです。");
  });
  game.open(View::UIGiftBoxView);
  game.tap("gift_box_list_000/…/menu_btn");
  game.answer(Dialog::GIFT_BOX_RECEIVED_FAILURE);
  EXPECT_THAT(game.asked(endpoints::BoxGet), IsEmpty());

  // Each of the two fits alone, and the server takes the first.
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
  game.answer({Dialog::GIFT_BOX_PART_RECEIVED_SUCCESS, {1}});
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
  game.frames(60);
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.text("stock"), "2 / 200");
}

TEST(GiftBox, CanBeLeftWhileItAsks) {
  Playing game(Newcomer, View::UIGiftBoxView);
  Token slow = game.hold(endpoints::BoxGet);
  game.tap("gift_box_list_000/…/btn_list_00");
  game.leave();
  EXPECT_EQ(gdUserData::GiftBox().Box.size(), 2u);
  slow.drop();
  game.until([] { return gdUserData::GiftBox().Box.size() == 1; });
  game.checkStore();
  EXPECT_EQ(game.dialog(), "");
}
