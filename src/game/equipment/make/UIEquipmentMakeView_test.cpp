/*
 * Plays the making of equipment through the screens, from the list of plans to the finished piece.
 * Each test sets up a player with chosen plans, pieces, items and money, taps through the view and
 * then checks what is shown and what the player has left. The cases cover a full run, a plan
 * without materials, two slots that compete for the same kind of piece, and a full bag. Slots are
 * numbered from 1 here, as in the layout, and game.no holds the numbers of the pieces given at the
 * start.
 */
#include <gmock/gmock.h>

#include "game/equipment/Smithing_test.h"
#include "protocol/Equip.h"
#include "tables/gdTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/M_Code.h"
#include "ui/list/UIListBase.h"

using testing::HasSubstr;

namespace {

using S = Smithing;

TEST(EquipmentMake, SixMaterialsBecomeAPiece) {
  Smithing game({S::plan(17), S::plan(2), S::plan(3), S::plan(9), S::piece(411), S::item(11, 250),
                 S::item(12, 100), S::item(13, 50), S::item(14, 10), S::item(157, 2)},
                24'000);
  // Turns plan 9 into one for an item. The player owns it, so its absence from the list shows that
  // the type is checked.
  ASSERT_EQ(gdTable::Instance()->Find("Code")->AddParams(R"([{"code_id":9,"gene_type":1,"gene_id":202}])"),
            "");
  game.open(View::UIHomeView);
  game.tap("btn_weapon");
  ASSERT_EQ(game.view(), View::UIEquipmentMakeView);
  EXPECT_FALSE(game.find("code_9")) << "it makes an item";
  game.look("equipment/make_1_plans");

  // Plan 3 lacks its first two materials but not its third, and has no fourth place to show.
  game.tap("code_3");
  EXPECT_THAT((std::array{game.shows("item_pos_1/lacking"), game.shows("item_pos_2/lacking"),
                          game.shows("item_pos_3/lacking"), game.shows("item_pos_4")}),
              testing::ElementsAre(true, true, false, false));
  game.look("equipment/make_2_lacking");
  // None of these pieces is owned, so the tap brings a message and not the chooser.
  game.tap(game.slot(1));
  game.answer({Dialog::EQUIP_MAKE_NO_HAVE, {"灯台守の剣"}});
  game.back();

  game.tap("code_17");
  EXPECT_FALSE(game.isOn(game.make)) << "the piece has to be chosen";
  game.choose(1, game.no[0]);
  game.look("equipment/make_3_ready");
  game.tap(game.make);
  game.answer({Dialog::EQUIP_NAKE_CONFIRM, {"星よみのローブ"}});
  game.until([&] { return game.shows("ui_sakusei"); });
  game.frames(20);
  game.save("build/tour/equipment/make_4_materials.png");
  // Neither a touch nor the back key may cut the show short while the materials gather.
  game.press({100, 100});
  game.back();
  EXPECT_FALSE(game.shows("ui_sakusei/white_out")) << "it can't be skipped";
  game.until([&] { return game.shows("ui_equipment_making/next"); }, 1500);
  game.look("equipment/make_5_made");
  game.watch("ui_equipment_making");

  EXPECT_TRUE(game.reaches("code_2"));
  // The only copy of plan 17 is used up and gone from the list, while plan 2 is still there. The
  // chosen piece and all the money are spent too.
  EXPECT_FALSE(game.shows("code_17"));
  EXPECT_FALSE(game.held(game.no[0]));
  EXPECT_NE(game.numberOf(309), 0u);
  EXPECT_EQ(game.dovin(), 0u);
  game.checkStore();
}

TEST(EquipmentMake, ThePlansStayWhereTheyAreAfterALookAtOne) {
  Playing game(Veteran, View::UIEquipmentMakeView);
  const auto list = game.find("ui_equipment_making_01(Clone)")->get<UIListBase>();
  list->SetScrollPosition(400);
  game.frames(3);
  // Opening a recipe and going back fills the list again, which would put it at its start if the
  // place weren't kept.
  game.tap("code_14");
  game.back();
  EXPECT_EQ(list->ScrollPosition(), 400);
}

TEST(EquipmentMake, APlanWithoutMaterialsOnlyTakesItsPrice) {
  const auto takeNoThread = [](gdTable& tables) {
    Table::M_CodeRow plan = *tables.Code.Item(10);
    // Without this type the plan's first slot is unused, and no other slot asks for anything.
    plan.mate_type1 = 0;
    tables.Code.AddParam(plan);
  };
  // The change is made on the server's tables and on the game's own, so that both agree on what
  // the plan takes.
  Smithing game({S::plan(10, 2)}, 399, [&](server::Call& call) { takeNoThread(call.world.tables); });
  takeNoThread(*gdTable::Instance());
  game.open(View::UIEquipmentMakeView);
  game.tap("code_10");
  game.tap(game.make);
  game.answer(Dialog::EQUIP_NAKE_CONFIRM);
  game.until([&] { return game.shows("ui_sakusei/white_out"); });
  game.frames(3);
  game.save("build/tour/equipment/make_4_flash.png");
  game.watch("ui_equipment_making");
  EXPECT_NE(game.numberOf(201), 0u);
  game.tap("code_10");
  // One of two copies is left. The price is 200, so 399 paid for the first piece and the 199 that
  // remain are one short for the second.
  EXPECT_EQ(game.text("recipe_pos/value"), "1");
  EXPECT_FALSE(game.isOn(game.make)) << "one Dovin is lacking";
  game.look("equipment/make_7_too_dear");
}

TEST(EquipmentMake, APieceFillsOneSlotAndNoneWhileItIsKept) {
  Smithing game({S::plan(12), S::piece(104, 4), S::item(13, 50)}, 5'000, [](server::Call& call) {
    // The last of the four pieces is worn, which is why it is grey in the chooser.
    call.player.u_avatar[0].sub_equip1 = call.player.u_equip.back().equip_no;
  });
  const auto isGrey = [&](int index) { return game.shows(game.cell(game.no[index]) + "/ic_deactive"); };
  game.open(View::UIEquipmentMakeView);
  game.tap("code_12");
  game.choose(1, game.no[0]);
  game.tap(game.slot(2));
  // The first is grey as it fills slot 1, the last as it is worn. The two between them are free.
  EXPECT_THAT((std::array{isGrey(0), isGrey(1), isGrey(2), isGrey(3)}),
              testing::ElementsAre(true, false, false, true));
  game.tap(game.cell(game.no[1]));
  game.look("equipment/make_6_chooser");
  game.back();
  EXPECT_FALSE(game.isOn(game.make)) << "the back key chooses nothing";
  // The first piece is already in slot 1, so the tap on it marks nothing and slot 2 stays open.
  game.choose(2, game.no[0]);
  EXPECT_FALSE(game.isOn(game.make));
  game.choose(2, game.no[1]);
  EXPECT_TRUE(game.isOn(game.make));

  // Both become favourites: the one that is marked, and that of the other slot.
  game.tap(game.slot(2));
  game.makeFavourite(game.no[1]);
  game.makeFavourite(game.no[0]);
  // The marked piece loses its mark as soon as it is a favourite, so the decide button has nothing
  // to put in.
  EXPECT_FALSE(game.shows(game.cell(game.no[1]) + "/ic_active"));
  game.tap("anchor_btn/btn_decide");
  EXPECT_TRUE(game.shows("item_pos_1/select") && game.shows("item_pos_2/select"));
  EXPECT_FALSE(game.isOn(game.make));
}

TEST(EquipmentMake, OnePieceForTwoSlotsIsSeenToBeTooFew) {
  Smithing game({S::plan(12), S::piece(104), S::item(13, 50)}, 5'000);
  const auto lacking = [&] {
    return std::pair(game.shows("item_pos_1/lacking"), game.shows("item_pos_2/lacking"));
  };
  game.open(View::UIEquipmentMakeView);
  game.tap("code_12");
  // With both slots open the first gets the single piece and the second is short. Filling the
  // second turns this round.
  EXPECT_EQ(lacking(), std::pair(false, true));
  game.choose(2, game.no[0]);
  EXPECT_EQ(lacking(), std::pair(true, false));
}

TEST(EquipmentMake, AFullBagHasRoomOnlyInPlaceOfAPiece) {
  Smithing game({S::plan(3), S::plan(10), S::piece(105, 2), S::item(11, 1), S::item(12, 120), S::item(14, 3)},
                6'000,
                [](server::Call& call) { call.player.u_status.equip_max = call.player.u_equip.size(); });
  game.open(View::UIEquipmentMakeView);
  // Plan 10 uses up no piece, so in a full bag there is no place for what it makes.
  game.tap("code_10");
  game.tap(game.make);
  game.answer(Dialog::SHOP_CAPA_OVER_EQUIP);
  game.back();

  game.tap("code_3");
  game.choose(1, game.no[1]);
  // The bag has room by the game's own count, 2 < 2 + 1, so the request is sent. The refusal comes
  // from the server.
  game.failNext(endpoints::EquipCreate, {.status = eStatusCodeTable::SC_ExceedEquipLimit});
  game.tap(game.make);
  game.answer(Dialog::EQUIP_NAKE_CONFIRM);
  game.until([&] { return !game.dialog().empty(); });
  EXPECT_THAT(game.dialog(), HasSubstr("装備がいっぱい"));
  game.answer();
  game.until([&] { return game.reaches(game.make); });
  // The refusal leaves the choice in place: the recipe is still ready and its piece still marked
  // in the chooser.
  EXPECT_TRUE(game.isOn(game.make));
  game.tap(game.slot(1));
  EXPECT_TRUE(game.shows(game.cell(game.no[1]) + "/ic_active"));
  game.checkStore();

  // Left from the chooser, it begins anew.
  game.open(View::UIEquipmentSellView);
  game.back();
  EXPECT_TRUE(game.reaches("code_3"));
  game.back();
  EXPECT_NE(game.view(), View::UIEquipmentMakeView);
}

}  // namespace
