/*
 * Plays the selling view through a simulated game: dragging and tapping pieces in and out of the
 * box, filling it to its limit, and selling. The first test follows the box and the wording of the
 * warning, the second comes in by way of an overfull bag, and the third makes the request fail in
 * two ways. Money starts at 0 where a sale is made, so the amount held afterwards is the price
 * that was paid.
 */
#include <gmock/gmock.h>

#include "game/equipment/Smithing_test.h"
#include "game/units/mission/HoldingLimits.h"
#include "net/bsNetClient.h"
#include "protocol/Equip.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/list/UIListBase.h"

using testing::HasSubstr;
using testing::Not;

namespace {

using S = Smithing;

// Numbers start at 1 and are padded to two digits: 1 gives icon_pos/item_01/piece.
std::string boxPlace(int number) { return formatText("icon_pos/item_{0:D2}/piece", number); }

TEST(EquipmentSale, WhereAPieceIsDroppedDecides) {
  // The last of the four pieces is made a favourite, which leaves three to be listed.
  Smithing game({S::piece(105), S::piece(106), S::piece(201, 1, 2), S::piece(401)}, 0,
                [](server::Call& call) { call.player.u_equip.back().is_favorite = true; });
  game.open(View::UIEquipmentSellView);
  EXPECT_EQ(game.find("ui_equipment_sell_01(Clone)")->get<UIListBase>()->ListMax, 3)
      << "none that is worn or a favourite";
  EXPECT_FALSE(game.isOn("btn_sell"));

  // A drop on the sell button is outside the box and must add nothing.
  game.dragTo(game.cell(game.no[0]), "btn_sell");
  EXPECT_EQ(game.text("sell/count"), "0 / 20");
  game.dragTo(game.cell(game.no[0]), "grounds/ground_17");
  game.tap("btn_sell");
  EXPECT_THAT(game.dialog(), Not(HasSubstr("入っています")));
  game.answer(Playing::No);
  game.tap(game.cell(game.no[1]));
  game.tap(game.cell(game.no[2]));
  // Moving a piece from one spot in the box to another must not remove it, so the count stays at
  // 3.
  game.dragTo(boxPlace(1), "grounds/ground_16");
  EXPECT_EQ(game.text("sell/count"), "3 / 20");
  game.look("equipment/sell_1_box");
  game.dragTo(boxPlace(1), "list_window");
  EXPECT_TRUE(game.reaches(game.cell(game.no[0])));
  EXPECT_FALSE(game.shows("_iconClone"));
  // Two pieces are in the box and the other two are favourites now, so the list has nothing left
  // to show.
  game.makeFavourite(game.no[0]);
  EXPECT_TRUE(game.shows("item_empty"));

  const std::uint32_t price = 800 + game.held(game.no[2])->Master()->sell_price;
  game.tap("btn_sell");
  game.look("equipment/sell_2_warning");
  game.answer({Dialog::EQUIP_SELL_CONFIRM,
               {price, "\n★4以上の装備が入っています。\n強化した装備が入っています。\n"}});
  EXPECT_EQ(game.dovin(), price);
  EXPECT_TRUE(game.held(game.no[0]));
  EXPECT_FALSE(game.isOn("btn_sell"));
  game.checkStore();
}

TEST(EquipmentSale, AFullBagLeadsToABoxOfTwenty) {
  Smithing game({S::piece(201, 45)}, 0,
                [](server::Call& call) { call.player.u_status.equip_max = call.player.u_equip.size() - 1; });
  game.open(View::UIGiftBoxView);
  ASSERT_TRUE(EquipOverDialog());
  game.settle();
  game.answer(Dialog::MISSION_EQUIP_OVER);
  const auto list = game.find("ui_equipment_sell_01(Clone)")->get<UIListBase>();
  // Finds a cell that can be touched at this moment. It has to be asked again before each tap,
  // since a tap takes that piece out of the list.
  const auto first = [&] {
    for (const std::uint64_t no : game.no)
      if (game.reaches(game.cell(no))) return game.cell(no);
    return std::string();
  };
  game.drag(first(), {0, 200});
  const float scrolled = list->ScrollPosition();
  EXPECT_GT(scrolled, 100) << "the list scrolls below a lifted piece";
  game.tap(first());
  game.tap(boxPlace(1));
  EXPECT_EQ(list->ScrollPosition(), scrolled);

  for (int piece = 0; piece < 20; ++piece) game.tap(first());
  // The list still holds pieces, but with twenty in the box their cells are off until one is taken
  // out.
  EXPECT_FALSE(game.isOn(game.cell(game.no[22])));
  game.look("equipment/sell_3_full");
  game.tap(boxPlace(20));
  EXPECT_TRUE(game.isOn(first()));
}

TEST(EquipmentSale, ARefusalKeepsTheBoxAndALostReplyPaysOnce) {
  Smithing game({S::piece(106)}, 0);
  game.open(View::UIEquipmentSellView);
  game.tap(game.cell(game.no[0]));
  game.failNext(endpoints::EquipSale, {.status = eStatusCodeTable::SC_ExceedDovinLimit});
  game.tap("btn_sell");
  game.answer(Dialog::EQUIP_SELL_CONFIRM);
  game.answer();
  EXPECT_EQ(game.text("sell/value"), "800");

  game.tap("btn_sell");
  // Shortens the wait for the reply that is held back below.
  bsNetClient::WWW_TIMEOUT_SEC = 2;
  Token lost = game.hold(endpoints::EquipSale);
  // The request stays open on purpose, so the game cannot be expected to come to rest until the
  // reply has been dropped.
  game.settles = false;
  game.answer(Dialog::EQUIP_SELL_CONFIRM);
  game.until([&] { return game.dialog().find("返事がとどきません") != std::string::npos; });
  lost.drop();
  game.settles = true;
  game.answer();
  // One request was refused, one lost its reply and one repeated it. The money must still be 800
  // and not 1600.
  EXPECT_EQ(game.asked(endpoints::EquipSale).size(), 3u);
  EXPECT_EQ(game.view(), View::UIEquipmentSellView);
  EXPECT_EQ(game.text("sell/value"), "0");
  EXPECT_EQ(game.dovin(), 800u);
  game.checkStore();
}

}  // namespace
