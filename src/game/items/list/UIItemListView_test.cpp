/*
 * Plays the bag from the taps down to the requests and the player's data. Each test prepares a
 * player on the server, opens the item list and presses buttons by their names, then compares
 * texts, dialogs and counts. Buttons named button_N are the icons by their place in the list, so
 * what a test taps depends on what the player holds and on how it is sorted. Most tests go through
 * a whole sale or use, with its dialogs answered in the order in which they come.
 */
#include <gmock/gmock.h>

#include "data/gdItem.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "game/cards/UISpCardDialog.h"
#include "protocol/Inventory.h"
#include "server/Rewards.h"
#include "server/Stamina.h"
#include "tests/tools/Playing.h"
#include "ui/list/UIListBase.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A new player, with these items beside the five each of 101 and 103.
Prepare carrying(std::vector<std::pair<std::uint32_t, std::uint32_t>> items, std::uint32_t moreStamina = 0) {
  // Captures by copy, because the function is called after carrying has returned and its arguments
  // are gone. Newcomer runs first, so that the items and the stamina are added to a finished
  // player.
  return [=](server::Call& call) {
    Newcomer(call);
    for (const auto& [id, num] : items) give(call, {RewardKind::eItem, id, num});
    server::addStamina(call.player.u_status, moreStamina, call.now);
  };
}

}  // namespace

TEST(ItemList, SortsWhatIsHeldIntoTabs) {
  Playing game(Veteran, View::UIItemListView);
  const std::pair<const char*, const char*> tabs[] = {{"items", "灯ろうチケット"},
                                                      {"recipes", "道場のはちまきの設計図"},
                                                      {"materials", "丈夫な麻糸"},
                                                      {"cards", "ターン"}};
  // The counter runs beside the names and gives the buttons option_item_btn_00 to
  // option_item_btn_03, so the array must keep the order of the tabs.
  for (int i = 0; const auto& [name, first] : tabs) {
    game.tap("option_item_btn_0" + std::to_string(i++));
    game.look(std::string("items/list_") + name);
    game.tap("button_0");
    EXPECT_THAT(game.dialog(), HasSubstr(first));
    game.look(std::string("items/detail_") + name);
    game.back();
    // Moves the list far enough for an icon beyond the first screen to be tapped, which shows that
    // the long tabs scroll to what lies below.
    game.drag("button_12", {0, 200});
    EXPECT_TRUE(game.reaches("button_20")) << name;
    game.look(std::string("items/list_end_") + name);
  }
  EXPECT_FALSE(game.find("item_empty")->isActiveInTree());
}

TEST(ItemList, SaysWhenATabIsEmpty) {
  Playing game(Pauper, View::UIItemListView);
  // The label must show in each tab on its own, since ReloadList sets it anew at every change.
  for (const std::string tab : {"0", "1", "2", "3"}) {
    game.tap("option_item_btn_0" + tab);
    game.look("items/list_empty_" + tab);
    EXPECT_TRUE(game.find("item_empty")->isActiveInTree()) << tab;
  }
}

TEST(ItemList, SellsTheItemThatWasPagedTo) {
  Playing game(Newcomer, View::UIItemListView);
  game.tap("button_0");
  // The window was opened on the first item and is paged to the second. The sale has to follow the
  // item shown, not the one that was tapped.
  game.tap("btn_step_arrow_r");
  game.frames(20);
  game.tap("btn_dialog_r_sell");
  EXPECT_THAT(game.dialog(), HasSubstr("パーのしおり"));
  // The window begins with a count of 1, and one piece brings 50.
  EXPECT_EQ(game.text("label_num_02"), "50");

  // The total is reckoned with the count brought into the range from 1 to the 5 held, while the
  // field keeps what was typed: 0 counts as 1 and gives 50, 500 counts as 5 and gives 250.
  for (const auto& [written, total] : {std::pair("0", "50"), {"500", "250"}}) {
    game.typeInto("buy_sell/input", written);
    EXPECT_EQ(game.text("label_num_02"), total);
    EXPECT_EQ(game.text("buy_sell/input"), written);
  }
  // Only finishing the input puts the corrected count into the field, here 5 for the 500 typed.
  game.key("Return");
  EXPECT_EQ(game.text("buy_sell/input"), "5");
  game.typeInto("buy_sell/input", "2");
  game.look("items/sell_amount");
  game.tap("btn_dialog_r_sell");
  game.look("items/sell_confirmation");

  // The reply is held back, so that the back button is pressed while the sale is under way. The
  // confirmation must stay until the reply has come.
  Token slow = game.hold(endpoints::ItemSale);
  game.tap("btn_dialog_r_sell");
  game.back();
  EXPECT_THAT(game.dialog(), HasSubstr("売ってよいですか"));
  slow.drop();
  game.until([&] { return game.dialog().find("売りました") != std::string::npos; });
  game.answer(Dialog::ITEM_SELL_SUCCESS);
  // Two pieces at 50 bring 100 on top of 5000. The first item still has its 5, and the second has
  // 5 - 2 = 3 left.
  EXPECT_EQ(gdUserData::General().Dovin(), 5100u);
  EXPECT_EQ(game.text("button_0") + game.text("button_1"), "× 5× 3");
  game.checkStore();
}

TEST(ItemList, ReckonsLargeSalesAndTellsOfARefusal) {
  Playing game(carrying({{51, 5'000'000}}), View::UIItemListView);
  game.tap("option_item_btn_02");
  game.tap("button_0");
  game.look("items/detail_to_sell");
  game.tap("btn_dialog_r_sell");
  // Going back from the choice of the amount ends the sale and leads to the list, not to the
  // window with the details.
  game.back();
  EXPECT_EQ(game.dialog(), "");

  game.tap("button_0");
  game.tap("btn_dialog_r_sell");
  game.typeInto("buy_sell/input", "5000000");
  // 5,000,000 pieces at 1,000 each. The total is above 4,294,967,295, so it would wrap if it were
  // reckoned in 32 bits. Both windows must show it whole.
  EXPECT_EQ(game.text("label_num_02"), "5,000,000,000");
  game.tap("btn_dialog_r_sell");
  EXPECT_EQ(game.text("sell/label_num_01"), "5,000,000,000");
  game.tap("btn_dialog_r_sell");
  game.answer();  // too many Dovin
  // The refusal is told in two dialogs, the one answered above and then the bag's own.
  game.answer(Dialog::ITEM_SELL_ERROR);
  EXPECT_EQ(gdUserData::Item().GetItem(51)->num, 5'000'000u);
  game.checkStore();
}

TEST(ItemList, SellsACardWhoseWindowOffersThat) {
  Playing game(Veteran, View::UIItemListView);
  game.tap("option_item_btn_03");
  const std::uint16_t id = gdUserData::SpCard().SpCards.begin()->spcard_id;
  const std::uint32_t before = gdUserData::SpCard().GetSpCard(id)->num;
  game.tap("button_0");
  // The list opens the card's window in CheckOnly mode. Switching the open window to Sell brings
  // up the button and so reaches the callback that the list has given it.
  game.find("ui_item_spcard_dialog(Clone)")->get<UISpCardDialog>()->Init(UISpCardDialog::Mode::Sell);
  game.tap("btn_dialog_r_sell");
  game.look("items/sell_card");
  EXPECT_THAT(game.dialog(), HasSubstr("カードを売る"));
  // The first tap accepts the amount, left at 1, and the second confirms the sale. So one card
  // fewer is held at the end.
  game.tap("btn_dialog_r_sell");
  game.tap("btn_dialog_r_sell");
  game.answer(Dialog::ITEM_SELL_SUCCESS);
  EXPECT_EQ(gdUserData::SpCard().GetSpCard(id)->num, before - 1);
  game.checkStore();
}

TEST(ItemList, StaysWhereItIsWhenARecipeIsSoldOut) {
  Playing game(Veteran, View::UIItemListView);
  game.tap("option_item_btn_01");
  const auto list = game.find("list_win/scrollview/grid")->get<UIListBase>();
  // Away from the top, so that a jump back to the beginning would be noticed after the reload.
  list->SetScrollPosition(15);
  game.frames(2);
  game.tap("button_6");
  game.tap("btn_dialog_r_sell");
  // Both that are held are sold, so the recipe leaves the list and the next one moves up to its
  // place, button_6. The scroll position may differ by half a unit at most.
  game.typeInto("buy_sell/input", "2");
  game.tap("btn_dialog_r_sell");
  game.tap("btn_dialog_r_sell");
  game.answer(Dialog::ITEM_SELL_SUCCESS);
  EXPECT_THAT(game.asked(endpoints::CodeSale), ElementsAre(R"({"code_id":7,"num":2})"));
  EXPECT_NEAR(list->ScrollPosition(), 15, 0.5);
  game.tap("button_6");
  EXPECT_THAT(game.dialog(), HasSubstr("風見どりのピン"));
  game.checkStore();
}

TEST(ItemList, RecoversStaminaAboveTheMaximum) {
  Playing game(carrying({{201, 1}}), View::UIItemListView);
  // Items 101 and 103 take the first two places, so the added one is button_2.
  const auto ask = [&] {
    game.tap("button_2");
    game.look("items/detail_stamina");
    game.tap("btn_dialog_r_use");
  };
  ask();
  // Refusing in the stamina window must not send a request. The item is still there for the second
  // round.
  game.tap("btn_dialog_l");
  EXPECT_THAT(game.asked(endpoints::ItemUse), IsEmpty());
  ask();
  game.look("items/stamina_request");
  // The two labels are read as one text: 30 before and 60 after. The 60 is kept in full though the
  // maximum is 30.
  EXPECT_EQ(game.text("stamina_00/label_num_00") + game.text("stamina_00/label_num_02"), "3060");
  game.tap("btn_dialog_r");
  game.look("items/stamina_result");
  EXPECT_EQ(game.text("stamina_01/label_num_00"), "60");
  game.tap("btn_dialog_close");
  EXPECT_EQ(game.text("pt_bar"), "60/30");
  EXPECT_FALSE(game.find("button_2")) << "it was the last one";
  game.checkStore();
}

TEST(ItemList, SaysWhatCountsOfStaminaNearItsEnd) {
  // 920 on top of the newcomer's 30 make 950, so only 49 more fit below the end at 999.
  Playing game(carrying({{202, 2}}, 920), View::UIItemListView);
  game.tap("button_2");
  game.tap("btn_dialog_r_use");
  game.look("items/stamina_over");
  EXPECT_THAT(game.text("label_over"), HasSubstr("49だけ"));
  EXPECT_EQ(game.text("stamina_00/label_num_02"), "999");
  game.tap("btn_dialog_r");
  game.back();

  // At 999 nothing can be added. The second item's window offers no more than closing, and the
  // number of requests stays at one.
  game.tap("button_2");
  game.tap("btn_dialog_r_use");
  game.look("items/stamina_full");
  game.tap("btn_dialog_close");
  EXPECT_EQ(game.asked(endpoints::ItemUse).size(), 1u);
  game.checkStore();
}

TEST(ItemList, UsesBattlePointsAndShelves) {
  Playing game(carrying({{211, 2}, {221, 2}, {222, 2}}), View::UIItemListView);
  // Two short of the 500 that the first drawer reaches, so that the second drawer has nothing left
  // to add.
  game.change([](server::Call& call) { call.player.u_status.inchip_max = 498; });
  const auto use = [&](const char* icon, const char* button, const std::string& picture) {
    game.tap(icon);
    game.look("items/detail_" + picture);
    game.tap(button);
  };
  // Two of each are carried, so that one use leaves the icon in place and the later button numbers
  // still fit.
  use("button_2", "btn_dialog_r_use", "bp");
  game.answer({Dialog::ITEM_USE_SUCCESS_09, {3}});
  // The 3 points go on top of a full 9, beyond the maximum.
  EXPECT_EQ(game.text("e_pt/label_number"), "12/9");
  use("button_3", "btn_dialog_mini_r_use", "shelf");
  game.answer({Dialog::ITEM_USE_SUCCESS_06, {5, 2, 105}});
  use("button_4", "btn_dialog_mini_r_use", "drawer");
  // 498 and 2 make 500. The next try is refused, and the one drawer that is left must not be used
  // up.
  game.answer({Dialog::ITEM_USE_SUCCESS_07, {2, 0, 500}});
  use("button_4", "btn_dialog_mini_r_use", "drawer");
  game.answer();  // it would bring nothing
  game.answer(Dialog::ITEM_USE_ERROR);
  EXPECT_EQ(game.text("button_4"), "× 1");
  game.checkStore();
}
