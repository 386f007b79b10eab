/*
 * Tests the Playing harness itself: that it keeps devices apart, waits for the server, and throws
 * when the store or the screen is wrong. Most tests break one thing on purpose and match the text
 * of the exception, so the wording of the harness's messages is part of what is checked here.
 */
#include "tests/tools/Playing.h"

#include <gmock/gmock.h>

#include "app/device/UUID.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/scene/World.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "protocol/Home.h"
#include "protocol/Session.h"
#include "server/Call.h"
#include "tables/gdTable.h"
#include "tests/tools/Peer.h"
#include "ui/common/cmnUtilities.h"

namespace {

using testing::AllOf;
using testing::ContainsRegex;
using testing::HasSubstr;

// Matches a callable that throws a runtime_error whose text fits, which is why the calls under
// test are wrapped in lambdas.
auto fails(const auto& saying) { return testing::ThrowsMessage<std::runtime_error>(saying); }

TEST(Playing, KeepsADeviceOverARestartAndApartFromOthers) {
  Playing game;
  EXPECT_EQ(World::get().sceneName(), "title");
  const std::string first = UUID::Identifier();
  // Registers a player under this device's identifier without the game's knowledge. The login at
  // the end finds that name only if the identifier has come back unchanged.
  Peer(game.server().address(), first).ask<netSeqRegist>({"ソラ"});

  game.restart("second");
  EXPECT_NE(UUID::Identifier(), first);
  game.restart("first");
  EXPECT_EQ(UUID::Identifier(), first);
  game.restartLoggedIn();
  EXPECT_EQ(gdUserData::General().PlayerName(), "ソラ");
}

TEST(Playing, WaitsForASlowServerWhoseClockIsTheGames) {
  Playing game(Newcomer);
  game.pass(TimeSpan::hours(3));
  // Holds back only the next reply of this endpoint. At 30 frames a second the five frames below
  // make about 167 ms, less than the delay, so the answer is there only if frames() waits for it.
  game.failNext(endpoints::BaseInterval, {.delay = std::chrono::milliseconds(200)});
  DateTime answered;
  Tasks::get().run([&]() -> Task<> { answered = (co_await netSeqBaseInterval::Ask())->cmnbody.date; });
  game.frames(5);
  // Three hours were passed, so 15:00 means that the game's day began at noon and that the server
  // followed the jump.
  EXPECT_NEAR((answered - DateTime::of(2026, 1, 1, 15)).totalSeconds(), 0, 5);
}

TEST(Playing, NoticesAStaleStoreAndAnotherDialog) {
  Playing game(Newcomer, View::UIGiftBoxView);
  // Changes the server's copy behind the game's back, so the store still holds the old number.
  game.server().change(game.playerId(), [](server::Call& call) { call.player.u_item.front().num = 77; });
  EXPECT_THAT([&] { game.checkStore(); }, fails(AllOf(HasSubstr("the server: item"), HasSubstr("77"))));
  // Must not throw: a difference is told once, and the store then agrees with the server.
  game.checkStore();

  game.tap("btn_allget");
  EXPECT_THAT([&] { game.answer(Dialog::GIFT_BOX_EMPTY); }, fails(HasSubstr("but it says")));
}

TEST(Playing, SeesWhatIsWrongOnTheScreen) {
  Playing game(Newcomer, View::UIGiftBoxView);
  const auto add = [&](const char* name, std::string text, TextFit fit, Vec2 at = {}) {
    // Placed inside the open view, so that look() meets the labels as part of the screen.
    const auto label = SceneObject::create(name, game.find("ui_gift_box(Clone)"))->add<Label>();
    label->object()->setPosition(at);
    label->setSize({100, 30});
    label->setFit(fit);
    label->setText(std::move(text));
  };
  const std::string longText = "とてもとてもとてもとてもながいながいながいながいなまえです";
  add("cut", longText, TextFit::Cut);
  add("tiny", longText, TextFit::Shrink);
  add("beyond", longText, TextFit::Grow, {400, 0});
  add("gap", "{0}個", TextFit::Shrink);
  // Has the same flaw as "gap" but lies far off the screen, and so must not be reported.
  add("unseen", "{0}個", TextFit::Shrink, {2000, 0});
  game.find("ui_gift_box(Clone)/window")->get<Sprite>()->setSpriteName("misspelt");
  // A child of the button that is larger and, by its panel's depth, in front of it, so it takes
  // the touches meant for the button.
  SceneObject::create("pane", game.find("btn_allget"))->add<TouchArea>()->size = Vec2{400, 200};
  game.find("btn_allget/pane")->add<Panel>()->setDepth(50);
  // Asked for only to leave a trace of the missing text, which look() then reports.
  gdTable::GetString(987'654);

  // One exception has to name all the flaws together. The patterns stop at a line's end, so each
  // complaint must stand on the line of its own label.
  EXPECT_THAT(
      [&] { game.look("../flawed"); },
      fails(AllOf(ContainsRegex("/cut: [^\n]* is cut"), ContainsRegex("/tiny: [^\n]* has shrunk"),
                  ContainsRegex("/beyond: [^\n]* leaves its box"), ContainsRegex("/gap: [^\n]* has a gap"),
                  HasSubstr("sprite \"misspelt\""), HasSubstr("btn_allget: no finger reaches it, \"pane\""),
                  HasSubstr("there is no text 987654"), testing::Not(HasSubstr("unseen")))));
}

// Of the layout of a row, which no view table names.
TEST(Playing, FailsOnABindingThatFindsNothing) {
  Playing game(Newcomer);
  // This is the layout that rows are made from, not a row on the screen, so it has to be renamed
  // before the view opens.
  const auto row = cmnUtilities::CreateResource<const SceneObject>(Resource::ui_list_00);
  row->findInChildren("label_menu_btn01")->setName("renamed");
  EXPECT_THAT([&] { game.open(View::UIGiftBoxView); }, fails(HasSubstr("label_menu_btn01")));
}

}  // namespace
