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
  Tasks::get().run([&]() -> Task<> { isClosed = !co_await UIDialogHolder::Open(Dialog::GIFT_BOX_EMPTY); });
  netDialogs requests;
  requests.Ask("エラー", "つながりません", "OK", [&](bool yes) { isRetried = yes; });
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
