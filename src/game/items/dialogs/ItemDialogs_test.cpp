/*
 * Opens the dialogs for items, recipes, rewards and shop offers over the item list and reads their
 * text as the player would see it. The detail dialog is also pressed in the middle of its slides,
 * to see that pages and answers keep their order. The last test puts a dialog into the view by
 * hand, as that one doesn't open itself.
 */
#include <gmock/gmock.h>

#include "data/gdShop.h"
#include "engine/content/Resources.h"
#include "game/items/RewardDialog.h"
#include "game/items/dialogs/UIGetListItemDialog.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/items/dialogs/ValuePanels.h"
#include "tests/tools/Playing.h"

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

TEST(ItemDialogs, ShowRewardsOfEveryKind) {
  Playing game(Newcomer, View::UIItemListView);
  // Ids of items have 16 bits, so 65'536 + 151 opens item 151. A count of 0 leaves out the count
  // and its caption, and the key 77 makes no difference to Dovin.
  const struct {
    int kind;
    std::uint32_t key, num;
    const char* says;
  } cases[] = {
      {RewardKind::eItem, 65'536 + 151, 3, "アイテム みがき砂 もらえる数 3 武器向き 300 経験値"},
      {RewardKind::eItem, 11, 0, "アイテム 丈夫な麻糸 船の帆"},
      {RewardKind::eCode, 2, 1, "設計図 灯台守の剣の設計図 もらえる数 1 集めた"},
      {RewardKind::eDovin, 77, 1200, "アイテム ドヴィン もらえる数 1200 D どの島"},
      {RewardKind::eDia, 0, 5, "アイテム ダイヤ もらえる数 5 雲の底"},
      {RewardKind::eRovarCoin, 0, 6, "アイテム コイン もらえる数 6 旅の"},
      {RewardKind::eCardTicket, 0, 7, "アイテム カードチケット もらえる数 7 カード"},
  };
  for (const auto& [kind, key, num, says] : cases) {
    RewardCategory::DialogOpen(kind, key, num);
    game.settle();
    EXPECT_THAT(game.dialog(), StartsWith(says));
    game.look("items/reward_" + std::to_string(kind) + "_" + std::to_string(num));
    game.tap("btn_dialog_c_close");
  }
  // A companion has no dialog here, and the id 9999 belongs to no item or recipe: nothing may
  // open.
  for (const int kind : {RewardKind::eUnit, RewardKind::eItem, RewardKind::eCode}) {
    RewardCategory::DialogOpen(kind, kind == RewardKind::eUnit ? 1 : 9999, 1);
    EXPECT_EQ(game.dialog(), "");
  }
}

TEST(ItemDialogs, PageOneSlideAfterTheOtherAndNeverWhileClosing) {
  Playing game(Newcomer, View::UIItemListView);
  std::optional<UIItemDetailDialog::Chosen> chosen;
  // Runs beside the test, which goes on pressing buttons; `chosen` stays empty until the dialog is
  // answered.
  Tasks::get().run([&]() -> Task<> {
    chosen = co_await UIItemDetailDialog::Open_FromItemList(101, {101, 103, 201, 221});
  });
  game.settle();
  // Calls the button directly, without a touch, so that a press can land during a slide.
  const auto press = [&](const char* name) { game.find(name)->get<UICommonButton>()->OnTapButton(); };

  press("btn_step_arrow_l");
  game.frames(2);
  // The second step waits for the first: from 101 the list wraps round to 221 and then goes on to
  // 201.
  press("btn_step_arrow_l");
  press("btn_dialog_r_sell");
  game.frames(40);
  EXPECT_FALSE(chosen) << "nothing closes it during a slide";
  EXPECT_THAT(game.dialog(), HasSubstr("おにぎり"));
  EXPECT_THAT(game.dialog(), Not(HasSubstr("売る"))) << "nothing stays of the pages before";

  press("btn_dialog_r_use");
  // The dialog is closing already, so this step must not change the id in the answer.
  press("btn_step_arrow_r");
  game.until([&] { return chosen.has_value(); });
  EXPECT_EQ(chosen->button, UIItemDetailDialog::BtnIdx::Use);
  EXPECT_EQ(chosen->id, 201);
}

TEST(ItemDialogs, ShowTheRestOfAnOfferOnlyWhenItHasALimit) {
  Playing game(Newcomer, View::UIItemListView);
  gdMShopItem offer;
  offer.name = "おにぎり";
  // Both offers are opened with a rest of 3, but a limit of 0 means no limit, and then the rest
  // isn't shown.
  for (const auto& [limit, says] : {std::pair(0, "ねだん 1,200"), {5, "ねだん 1,200 のこり 3"}}) {
    offer.max_buy_cnt = limit;
    UIItemDetailDialog::OpenShop(UIItemDetailDialog::Header::ShopDia, offer, 1200, 3);
    game.settle();
    EXPECT_EQ(game.text("shop_dia"), says);
    EXPECT_EQ(game.text("btn_set"), "閉じる 交換");
    game.find("shop_dia")->get<DispShop>()->SetValueString("ひみつ");
    EXPECT_EQ(game.text("shop_dia"), "ねだん ひみつ");
    game.back();
  }
}

TEST(ItemDialogs, TellOfWhatWasGotAndGoAtATap) {
  Playing game(Newcomer, View::UIItemListView);
  const auto place = game.find("ui_items_list(Clone)");
  for (const char* covered : {"sort_grid", "list_win"}) place->find(covered)->setActive(false);
  for (const bool hasAction : {true, false}) {
    const auto object = Resources::get().layout("UI/get_list_item_dialog")->clone(place, true);
    object->setLayerOfTree(place->layer());
    const auto dialog = object->add<UIGetListItemDialog>();
    dialog->Init(1, "おにぎり×3", "手に入れました", "持ちものに入っています。");
    int taps = 0;
    if (hasAction) dialog->SetCallback([&] { ++taps; });
    game.frames(30);
    game.look("items/got_items");
    game.tap("btn_dialog_c");
    EXPECT_EQ(taps, hasAction);
    // The object outlives the tap until the closing animation has ended.
    game.until([&] { return !object; });
  }
}
