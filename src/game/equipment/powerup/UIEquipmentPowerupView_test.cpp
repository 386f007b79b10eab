/*
 * Drives the strengthening view through a simulated game, from choosing a piece and its materials
 * to the confirmation, the animation and the result. Each test sets up its own bag and money in a
 * Smithing game, works the view by taps on object paths, and reads back labels, gauges and the
 * player's money. What the preview promised is kept in a local and compared with what is shown
 * after the request, so it has to be read before the strengthen button is tapped. The later tests
 * cover the level cap, skipping, refusal, and what the view remembers when it is left and entered
 * again.
 */
#include <gmock/gmock.h>

#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"
#include "game/equipment/Smithing_test.h"
#include "protocol/Equip.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/list/UIListBase.h"

namespace {

using S = Smithing;

// Runs the whole course once. Money starts at 800, so the same set of materials can first be too
// dear and then, with two taken back, affordable.
TEST(EquipmentPowerup, BringsWhatThePreviewShows) {
  S game({S::piece(105), S::piece(406), S::item(153, 2), S::item(151, 5), S::item(11, 4)}, 800);
  game.open(View::UIEquipmentPowerupView);
  EXPECT_FALSE(game.isOn(game.plus(0))) << "nothing is chosen";
  EXPECT_FALSE(game.find("item_grid/icon_002"));
  game.look("equipment/powerup_1_empty");

  game.tap("item/bg_1");
  // The same cell is tapped three times: the first tap chooses the piece, the second drops the
  // choice and the third chooses it again, and the decide button has to follow each time.
  for (const bool isChosen : {true, false, true}) {
    game.tap(game.cell(game.no[0]));
    EXPECT_EQ(game.isOn("anchor_btn/btn_decide"), isChosen);
  }
  game.look("equipment/powerup_2_list");
  game.tap("anchor_btn/btn_decide");
  game.add(0, 5);
  game.add(1, 2);
  EXPECT_TRUE(game.shows("btn_decide/error"));
  EXPECT_FALSE(game.isOn(game.strengthen));
  const auto price = game.find("cost/value")->get<Label>();
  EXPECT_EQ(price->text(), "1050") << "without a comma";
  // 1050 is more than the 800 held, so the price turns red and the strengthen button stays off.
  EXPECT_EQ(price->color(), (Color{1, 0.33f, 0.33f, 1}));
  game.look("equipment/powerup_3_too_dear");
  // Taking back two of the first material lowers the price by 300, from 1050 to 750, which 800 can
  // pay.
  for (int i = 0; i < 2; ++i) game.tap("item_grid/icon_000/btn_left");
  // Opening the list of pieces and going back without a choice must not clear the materials
  // already put in.
  game.tap("item/bg_1");
  game.back();
  EXPECT_EQ(game.text("item/exp/value"), "+1680") << "the list was left without a change";
  EXPECT_EQ(game.text("cost/value"), "750");
  game.look("equipment/powerup_3_preview");
  // Kept now because the result dialog must later show exactly this text.
  const std::string preview = game.text("tab_piece_status");

  game.tap(game.strengthen);
  game.look("equipment/powerup_4_confirm");
  game.tap("btn_dialog_r");
  game.until([&] { return game.shows("ui_kyouka"); });
  game.frames(30);
  game.save("build/tour/equipment/powerup_5_materials.png");
  // The white-out comes later within the same animation, so it is waited for separately before its
  // picture is saved.
  game.until([&] { return game.shows("ui_kyouka/white_out"); });
  game.frames(3);
  game.save("build/tour/equipment/powerup_5_white.png");
  game.until([&] { return game.shows("ui_stronger/next"); }, 1500);
  game.look("equipment/powerup_6_gauge");
  EXPECT_EQ(game.text("equipment_window/win_waku/no_red"), "7");
  game.watch("ui_stronger");
  EXPECT_EQ(game.text("DialogHolder/…/tab_piece_status"), preview);
  game.look("equipment/powerup_7_result");
  game.tap("btn00");
  EXPECT_EQ(game.text("level/before/value"), "7");
  // 800 held less the price of 750 leaves 50.
  EXPECT_EQ(game.dovin(), 50u);
  game.checkStore();
}

// The piece starts at level 49 with 99 of the material at hand, so it is the cap and not the stock
// that has to stop the long tap.
TEST(EquipmentPowerup, StopsAtTheCapWithAFullGauge) {
  const int cap = 50;
  S game({S::piece(406, 1, cap - 1), S::item(158, 99)}, 1'000'000);
  // The rest of the test means nothing if the table gives this piece another cap, so it ends here
  // in that case.
  ASSERT_EQ(game.held(game.no[0])->Master()->lv_max, cap);
  game.open(View::UIEquipmentPowerupView);
  game.chooseTarget(game.no[0]);
  game.longTap(game.plus(0), 2);
  EXPECT_FALSE(game.isOn(game.plus(0)));
  EXPECT_LT(std::stoi(game.text("icon_000/cost_value")), 5) << "it had the experience of its level";
  game.tap("equipment/btn_sp");
  EXPECT_GT(std::stoi(game.text("tab_qel/values_powerup/value_1")),
            std::stoi(game.text("tab_qel/values/value_1")));
  game.look("equipment/powerup_8_qel");

  game.tap(game.strengthen);
  game.tap("btn_dialog_r");
  game.until([&] { return game.shows("ui_stronger/next"); }, 1500);
  EXPECT_EQ(game.text("equipment_window/win_waku/no_red"), std::to_string(cap));
  // At the cap there is no next level to fill towards, and the gauge has to stand full at 1
  // instead of empty.
  EXPECT_EQ(game.find("equipment_window/…/gage")->get<Slider>()->value(), 1);
}

// A press during the count jumps to the final level at once, while the gauge of that level still
// has to run up to the previewed value.
TEST(EquipmentPowerup, ATapSkipsTheLevelsButTheLastOneFills) {
  S game({S::piece(105), S::item(155, 1)}, 800);
  const std::string window = "equipment_window/win_waku/";
  const auto gauge = [&] { return game.find(window + "…/gage")->get<Slider>()->value(); };
  game.open(View::UIEquipmentPowerupView);
  game.chooseTarget(game.no[0]);
  game.add(0, 1);
  const std::string level = game.text("level/after/value");
  const float previewed = game.find("exp_gage_y")->get<Slider>()->value();
  game.tap(game.strengthen);
  game.tap("btn_dialog_r");
  // Waits until the count has reached level 2, so that the press lands in the middle of it. The
  // label is checked for being shown before its text is read.
  game.until([&] { return game.shows(window + "no_red") && game.text(window + "no_red") == "2"; }, 1500);

  // The gauge has to be read while it is still moving, so the game must not be left to come to
  // rest after the press.
  game.settles = false;
  game.press({100, 100});
  EXPECT_EQ(game.text(window + "no_red"), level);
  EXPECT_LT(gauge(), previewed);
  game.until([&] { return game.shows("ui_stronger/next"); });
  EXPECT_EQ(gauge(), previewed);
}

// A refused request must cost nothing: level 1, all five materials and the 800 are still there,
// and the view takes input again once the error is answered.
TEST(EquipmentPowerup, ComesBackUnchangedWhenRefused) {
  S game({S::piece(105), S::item(151, 5)}, 800);
  game.open(View::UIEquipmentPowerupView);
  game.chooseTarget(game.no[0]);
  game.add(0, 1);
  game.failNext(endpoints::EquipGrowth, {.status = eStatusCodeTable::SC_ExceedEquipLimit});
  game.tap(game.strengthen);
  game.tap("btn_dialog_r");
  game.until([&] { return !game.dialog().empty(); });
  game.answer();
  game.until([&] { return game.reaches(game.plus(0)); });
  EXPECT_EQ(game.text("level/before/value"), "1");
  EXPECT_EQ(game.text("icon_000/total_value"), "5");
  EXPECT_EQ(game.dovin(), 800u);
  game.checkStore();
}

TEST(EquipmentPowerup, TheListStaysWhereItIsForTheNextPiece) {
  S game({S::piece(105, 60)}, 0);
  game.open(View::UIEquipmentPowerupView);
  game.tap("item/bg_1");
  // The list is looked up once and used again after a piece has been chosen, so the same object
  // has to live on with its scroll position of 500.
  const auto list = game.find("ui_equipment_making_01(Clone)")->get<UIListBase>();
  EXPECT_EQ(list->ScrollPosition(), 0);
  list->SetScrollPosition(500);
  game.frames(3);
  game.tap(game.cell(game.no[30]));
  game.tap("anchor_btn/btn_decide");
  game.tap("item/bg_1");
  EXPECT_EQ(list->ScrollPosition(), 500);
}

// The view is left for another while its list is open. On the return the list is closed, so the
// next step back leads to the selling view instead of closing a list.
TEST(EquipmentPowerup, ForgetsThatItsListWasOpen) {
  S game({}, 0);
  game.open(View::UIEquipmentSellView);
  game.open(View::UIEquipmentPowerupView);
  game.tap("item/bg_1");
  game.open(View::UIEquipmentMakeView);
  game.back();
  EXPECT_TRUE(game.reaches("item/bg_1"));
  game.back();
  EXPECT_EQ(game.view(), View::UIEquipmentSellView);
}

// The chosen piece is sold from another view on top of this one. Coming back has to show the hint
// for an empty choice, and the list must not hold the sold piece as chosen.
TEST(EquipmentPowerup, ForgetsAPieceThatWasSoldMeanwhile) {
  S game({S::piece(105), S::item(151, 1)}, 800);
  game.open(View::UIEquipmentPowerupView);
  game.chooseTarget(game.no[0]);
  game.open(View::UIEquipmentSellView);
  game.tap(game.cell(game.no[0]));
  game.tap("btn_sell");
  game.answer(Dialog::EQUIP_SELL_CONFIRM);
  game.back();
  EXPECT_TRUE(game.shows("item/hint"));
  EXPECT_FALSE(game.isOn(game.plus(0)));
  game.tap("item/bg_1");
  EXPECT_FALSE(game.isOn("anchor_btn/btn_decide"));
}

}  // namespace
