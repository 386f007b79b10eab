/*
 * Drives the options screen and its account dialog by simulated taps, and checks the view, dialog,
 * page or clipboard text that results. Each test builds its own Playing game with a newcomer, who
 * starts on the options. That object finds buttons by name, answers dialogs, and can make a
 * request fail or hold it back, so refusals and late replies are tried as well as the plain path.
 */
#include <gmock/gmock.h>

#include "app/device/Device.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/TextService.h"
#include "protocol/Account.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Sight.h"
#include "ui/web/WebView.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

bool isAtTitle() { return bsSceneManager::Instance()->Current == bsScene::TITLE; }

TEST(Options, LeadToScreensAndPages) {
  Playing game(Newcomer, View::UIOptionView);
  game.look("menus/options");
  const std::pair<const char*, int> screens[] = {{"status_btn", View::UIPlayerStatusView},
                                                 {"config_btn", View::UIConfigView},
                                                 {"dl_btn", View::UIDownloadView}};
  // The return to the options is asserted, not merely expected, because the next button is looked
  // for on that screen.
  for (const auto [button, view] : screens) {
    game.tap(button);
    EXPECT_EQ(game.view(), view);
    game.back();
    ASSERT_EQ(game.view(), View::UIOptionView);
  }
  // The expected addresses are built from the test server's own address, so the test doesn't
  // depend on where that server runs.
  const std::string pages = game.server().address() + "webview/";
  for (const auto [button, page] : {std::pair{"help_btn", "help.html"},
                                    {"terms_btn", "service.html"},
                                    {"copylight_btn", "copyright.html"}}) {
    game.tap(button);
    EXPECT_EQ(game.find("DialogHolder")->getInChildren<WebView>()->address(), pages + page);
    game.back();
  }

  std::vector<std::string> opened;
  // Addresses are collected here, so their order and number can be compared at the end.
  Device::get().openAddress = [&](const std::string& address) { opened.push_back(address); };
  game.tap("support_btn");
  game.tap("social_btn");
  // With its address cleared, the second tap on support_btn must open nothing, so the list below
  // stays at two entries.
  gdUserData::UrlSupport().clear();
  game.tap("support_btn");
  EXPECT_THAT(opened, ElementsAre(pages + "support.html", pages + "social.html"));
}

TEST(Options, AskBeforeTheTitle) {
  Playing game(Newcomer, View::UIOptionView);
  game.tap("title_btn");
  game.look("menus/back_to_title");
  game.answer(Dialog::OPTION_BACK_TO_TITLE, Playing::No);
  EXPECT_FALSE(isAtTitle());
  game.tap("title_btn");
  game.answer(Dialog::OPTION_BACK_TO_TITLE);
  game.until(isAtTitle);
}

TEST(Account, ComesBackAfterEachOfItsDialogs) {
  Playing game(Newcomer, View::UIOptionView);
  game.tap("takeover_btn");
  game.look("menus/account");
  const std::string id = std::to_string(gdUserData::General().PublicID), code = game.text("take_over/Label");
  EXPECT_EQ(game.text("open_id/Label"), id);
  EXPECT_EQ(code.size(), 16u);
  for (const auto& [button, copied] : {std::pair{"btn00_mini", id}, {"btn01_mini", code}}) {
    game.tap(button);
    game.look("menus/account_copied");
    game.answer(Dialog::PLAYERSTATUS_CLIPBOARD_COPY);
    EXPECT_EQ(TextService::get().clipboard(), copied);
  }
  // Declining the way to the title must bring back the account dialog with the same code; one step
  // back then closes it and leaves the options.
  game.tap("btn_dialog_r");
  game.answer(Dialog::OPTION_BACK_TO_TITLE, Playing::No);
  EXPECT_THAT(game.dialog(), HasSubstr(code));
  game.back();
  EXPECT_FALSE(sight::frontDialog());
  EXPECT_EQ(game.view(), View::UIOptionView);

  game.tap("takeover_btn");
  EXPECT_EQ(game.text("take_over/Label"), code);
  game.tap("btn_dialog_r");
  game.answer(Dialog::OPTION_BACK_TO_TITLE);
  game.until(isAtTitle);
}

TEST(Account, ShowsTheHeldCodeWhenNoFurtherOneIsGiven) {
  Playing game(Newcomer, View::UIOptionView);
  // No code has been shown yet in this game, so the refusal leaves nothing to display: once its
  // message is answered, no account dialog may follow.
  game.failNext(endpoints::TransferPublish, {.status = 499});
  game.tap("takeover_btn");
  game.answer();
  EXPECT_FALSE(sight::frontDialog());

  game.tap("takeover_btn");
  const std::string code = game.text("take_over/Label");
  game.tap("btn_dialog_l");
  // The opening before this one succeeded, so a code is held. This particular status must lead to
  // that code without a message to answer first.
  game.failNext(endpoints::TransferPublish, {.status = eStatusCodeTable::SC_LimitedTransferCodePublish});
  game.tap("takeover_btn");
  EXPECT_EQ(game.text("take_over/Label"), code);
}

TEST(Account, GoesWithItsScreen) {
  Playing game(Newcomer, View::UIOptionView);
  // The reply is held until the options have given way to another view. Coming in late, it must
  // neither open the account dialog there nor block that view's buttons.
  Token slow = game.hold(endpoints::TransferPublish);
  game.tap("takeover_btn");
  game.open(View::UIConfigView);
  slow.drop();
  game.settle();
  EXPECT_FALSE(sight::frontDialog());
  EXPECT_TRUE(game.reaches("comp_btn"));
}

}  // namespace
