/*
 * Tests what becomes of open questions and replies when a screen is left. The first test stacks
 * three dialogs, changes the view and expects only that of the failed request to stay. The second
 * presses the back key soon after a server reply and expects the player to be still on the screen
 * that asked.
 */
#include <gmock/gmock.h>

#include "game/root/netDialogs.h"
#include "tables/gdTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tests/tools/Playing.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIViewHolder.h"

// A link leads away while the screen asks, and a request has just failed.
TEST(Screen, TakesItsQuestionsAlong) {
  constexpr int another = 900;
  Playing game(Newcomer, View::UIGiftBoxView);
  gdTable::Instance()->ViewSettings.AddParam({.key = another, .name = "AnotherView"});
  const auto dialogs = [] { return std::ssize(UIModalBackground::Place()->getAllInChildren<UIModalBase>()); };

  bool isClosed = false, isRetried = false;
  game.tap("btn_allget");
  // The task stays suspended until its dialog goes; leaving the view has to end it with a false
  // answer.
  Tasks::get().run([&]() -> Task<> { isClosed = !co_await UIDialogHolder::Open(Dialog::GIFT_BOX_EMPTY); });
  netDialogs requests;
  requests.Ask("エラー", "つながりません", "OK", [&](bool yes) { isRetried = yes; });
  // That of the tapped button, that of the task and that of the request.
  EXPECT_EQ(dialogs(), 3);

  EXPECT_TRUE(UIBase::ViewHolder()->ChangeView(another));
  game.settle();
  EXPECT_TRUE(isClosed);
  EXPECT_EQ(dialogs(), 1);
  game.answer({"エラー", "つながりません", "OK"});
  EXPECT_TRUE(isRetried);

  game.open(View::UIGiftBoxView);
  game.tap("btn_allget");
  game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM, Playing::No);
}

TEST(Screen, TellsTheOutcomeBeforeTheBackKeyLeadsAway) {
  const std::vector<std::string> pack{"shop_button04", "btn_buy", "btn_dialog_r_buy"};
  const struct {
    int from;
    std::vector<std::string> taps;  // the last one asks the server
    int staysIn, framesAfterTheReply = 0;
  } cases[] = {
      {View::UIRequestView, {"item_001/btn_02"}, View::UIRequestView},
      {View::UIAchievementView,
       {"btn02_m_toggle", "achievement_list_000/…/btn_list_00"},
       View::UIAchievementView},
      {View::UIShopTop,
       {"shop_button03", "item_000/btn_buy", "btn_dialog_r_sell", "btn_dialog_r_buy", "btn_dialog_r_buy"},
       View::UIShopCoin},
      {View::UIShopTop, pack, View::UIShopTicketList},
      {View::UIShopTop, pack, View::UIShopTicketList, 1},
  };
  for (const auto& [from, taps, staysIn, framesAfterTheReply] : cases) {
    Playing game(Veteran, from);
    std::size_t before = 0;
    for (const std::string& button : taps) {
      // Comparing addresses tells the last tap from an equal name before it, as with the two
      // `btn_dialog_r_buy` in a row; settling is off for the last one only.
      game.settles = &button != &taps.back();
      before = game.asked().size();
      game.tap(button);
    }
    game.until([&] { return game.asked().size() > before && game.asked().back().status == 200; });
    game.frames(framesAfterTheReply);
    game.back();
    game.settle();
    EXPECT_EQ(game.view(), staysIn);
  }
}
