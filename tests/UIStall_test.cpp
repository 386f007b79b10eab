/*
 * Runs the real game up to the title, adds two views that both show the stall, and enters HOME
 * with the first as its default view. One test sells by taps and compares the labels before and
 * after. The other changes the view while three dialogs are open and checks which of them remain.
 * Objects are addressed by their paths in the scene, with frames run in between for the dialogs.
 */
#include "tests/UIStall.h"

#include <gmock/gmock.h>

#include "app/scene/bsSceneManager.h"
#include "engine/content/Parts.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "game/root/Game.h"
#include "game/root/netDialogs.h"
#include "tables/ids/Values.h"
#include "tables/ids/eStringTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "ui/view/UIViewHolder.h"

namespace {

constexpr int stall = 900, another = 901;  // the views

// In the running game, with its own rows in the view tables.
struct Stall : testing::Test {
  // The name given here is the one that the component column of the rows below refers to.
  Driver client{[](Engine& engine) {
    Game::start(engine);
    Parts::get().add<UIStall>("UIStall");
  }};

  Stall() {
    client.until([] { return World::get().sceneName() == bsScene::ToLabel(bsScene::TITLE); });
    gdTable& tables = *gdTable::Instance();
    tables.Resource.AddParams(
        {{UIStall::layout, 0, 0, "UI/example/stall"}, {UIStall::line, 0, 0, "UI/example/stall_line"}});
    // Both views share layout and part and differ in the key alone, so a change between them is a
    // real one although the paths stay the same.
    for (const int view : {stall, another}) {
      tables.ViewSettings.AddParam({.key = view,
                                    .loadingMode = Table::eViewSettingsTableLoadingMode::PARALLEL,
                                    .title_id = Table::eStringTable::VIEWTITLE_ShopTop,
                                    .bg_visible = Table::eViewSettingsTableState::ENABLE,
                                    .name = "UIStallView"});
      tables.ViewResource.AddParam(
          {.key = view, .ViewId = view, .resId = UIStall::layout, .component = "UIStall"});
    }
    bsSceneManager::Instance()->Request(bsScene::HOME);
    // Set before settle() runs the next frames, so that it is in place when HOME looks for its
    // first view.
    UIViewHolder::defaultView = stall;
    settle();
  }
  void settle() {
    client.until([] { return UIBase::ViewHolder()->Current() && !UIBase::ViewHolder()->IsDisableChange(); });
  }
  std::string textOf(const char* path) const { return client.find(path)->get<Label>()->text(); }
};

}  // namespace

TEST_F(Stall, SellsAfterAsking) {
  constexpr auto first = "stall(Clone)/…/thing_000/name", purse = "stall(Clone)/purse/value";
  const std::string thing = textOf(first), price = textOf("stall(Clone)/…/thing_000/price");
  client.tap("stall(Clone)/…/thing_000/btn_sell");
  client.frames(20);
  // The left button declines. The stall listens to the right one alone, so the first row must keep
  // its name.
  client.tap("DialogHolder/…/btn_dialog_l");
  client.frames(20);
  EXPECT_EQ(textOf(first), thing);

  client.tap("stall(Clone)/…/thing_000/btn_sell");
  client.tap("DialogHolder/…/btn_dialog_r");
  client.frames(20);
  // The next thing has moved up into the first row, which shows only if the two have different
  // names. The purse equals the price because the sum began at zero and both use the same format.
  EXPECT_NE(textOf(first), thing);
  EXPECT_EQ(textOf(purse), price);
}

// A link leads away while it asks, and a request has just failed.
TEST_F(Stall, TakesItsQuestionsAlong) {
  const auto dialogs = [] { return std::ssize(UIModalBackground::Place()->getAllInChildren<UIModalBase>()); };
  bool isClosed = false, isRetried = false;
  client.tap("stall(Clone)/…/thing_000/btn_sell");
  // Waits in a task for the answer. Closing the dialog has to end the wait with a no: if the task
  // were just dropped, isClosed would stay false.
  Tasks::get().run([&]() -> Task<> {
    isClosed = !co_await UIDialogHolder::Open(Table::eDialogDataTable::EQUIP_SELL_CONFIRM);
  });
  netDialogs requests;
  requests.Ask("エラー", "つながりません", "OK", [&](bool yes) { isRetried = yes; });
  // The sale, the awaited question and the failed request: 1 + 1 + 1.
  EXPECT_EQ(dialogs(), 3);

  EXPECT_TRUE(UIBase::ViewHolder()->ChangeView(another));
  // settle() asks only whether some view is current and may change, which can still hold for the
  // old one; these frames let the change begin.
  client.frames(2);
  settle();
  EXPECT_TRUE(isClosed);
  // The two questions of the old view are gone, and the one of the request is left to be answered.
  EXPECT_EQ(dialogs(), 1);
  client.tap("DialogHolder/…/btn_dialog_c");
  EXPECT_TRUE(isRetried);
  client.frames(20);
  client.tap("stall(Clone)/…/thing_000/btn_sell");
}
