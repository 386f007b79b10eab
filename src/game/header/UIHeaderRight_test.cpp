/*
 * Plays the header, its menu and the poll in a simulated game: the tests tap, use the back key and
 * let frames or time pass, then read the texts on the screen or count the requests sent.
 * game.change() alters the player on the server's side, while writing to gdUserData alters what
 * the client holds. Tests about taps during an animation turn game.settles off, so that the next
 * step comes before the animation has ended.
 */
#include "game/header/UIHeaderRight.h"

#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/content/Resources.h"
#include "engine/touch/Slider.h"
#include "engine/ui/Sprite.h"
#include "entities/LevelProgress.h"
#include "game/header/UIHeaderMenu.h"
#include "game/header/UIHeaderTitle.h"
#include "game/missions/MissionProgress_test.h"
#include "protocol/GuildBattle.h"
#include "protocol/Home.h"
#include "protocol/StatusCode.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_Rank.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Sight.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIViewHolder.h"

namespace {

constexpr int second = 30;  // frames

bool isMenuOpen(Playing& game) { return game.shows("menu_waku"); }
// The button ignores taps for 15 frames after the last one, so a test that opens the menu
// repeatedly has to let them pass first.
void openMenu(Playing& game) {
  game.frames(15);
  game.tap("anchor/btn_menu");
}

TEST(Header, HasRoomForTheLongestNameAndTheLargestSums) {
  Playing game(Veteran, View::UIHomeView);
  game.change([](server::Call& call) {
    call.player.u_status.player_rank = 999;
    call.player.u_status.dovin = 999'999'999;
    // The label shows free and bought stones as one sum: 1,234,000 + 567 = 1,234,567.
    call.player.u_status.free_dia = 1'234'000;
    call.player.u_status.dia = 567;
  });
  gdUserData::General().SetPlayerName("寿限無寿限無五劫擦切");
  game.look("header/longest");
  EXPECT_EQ(game.text("anchor/user"), "RANK 999 寿限無寿限無五劫擦切");
  // There is no next rank to work towards at 999, and the bar has to be full then, not empty.
  EXPECT_EQ(game.find("user/exp")->get<Slider>()->value(), 1);
  EXPECT_EQ(game.text("daia"), "1,234,567");
  EXPECT_EQ(game.text("dyovin"), "999,999,999");

  // The left and right edge of a plate's sprite, in world units. Two plates keep clear of each
  // other when the right edge of one is less than the left edge of the next.
  const auto edges = [&](const char* path) {
    const auto plate = game.find(path);
    const Rect area = plate->get<Sprite>()->localArea();
    return std::pair(plate->worldPosition().x + area.x, plate->worldPosition().x + area.right());
  };
  EXPECT_LT(edges("user/bg").second, edges("s_pt").first);
  game.open(View::UIGiftBoxView);
  game.look("header/longest_with_title");
  EXPECT_LT(edges("andhor/title/bg").second, edges("s_pt").first);
}

TEST(Header, HidesTheButtonsOfTheGuildBattle) {
  Playing game(Veteran);
  for (const std::string path : {"anchor/btn_GvG", "anchor/btn_GvGtime"}) {
    game.open(View::UIHomeView);
    UIHeaderRight::GetUIHeaderRight()->SetButtonActive(true);
    EXPECT_FALSE(game.reaches(path));
    // Both passes share one game, so the second starts with the first one's request already
    // counted.
    const std::size_t before = game.asked(endpoints::GuildBtlStart).size();
    // SetButtonActive(true) has left the button hidden. It is switched on by hand here to show
    // that a tap on it would still send exactly one request.
    game.find(path)->setActive(true);
    game.tap(path);
    game.settle();
    EXPECT_EQ(game.asked(endpoints::GuildBtlStart).size(), before + 1);
    game.leave();
  }
}

TEST(Header, KeepsTheProgressWithinTheRank) {
  Playing game(Newcomer);
  const auto& ranks = gdTable::Instance()->Rank;
  const std::uint64_t start = ranks.Item(10)->total_exp, need = ranks.Item(11)->need_exp;
  // In order: 50 points into rank 10; one point short of its start, which must give 0 and not wrap
  // round below zero; five times the need, which stops at the need; rank 0, which borrows the need
  // of rank 1; and rank 999 with the largest number there is, which gives 0 of 0.
  const struct {
    std::uint32_t rank;
    std::uint64_t exp, now, need;
  } cases[] = {{10, start + 50, 50, need},
               {10, start - 1, 0, need},
               {10, start + 5 * need, need, need},
               {0, 500, 0, ranks.Item(1)->need_exp},
               {999, ~std::uint64_t{0}, 0, 0}};
  for (const auto& one : cases) {
    const RankProgress progress = rankProgress(one.rank, one.exp);
    EXPECT_EQ(std::pair(progress.now, progress.need), std::pair(one.now, one.need)) << one.exp;
  }
}

TEST(Header, CountsPointsBackAndTellsWhenTheNextOneComes) {
  Playing game(Newcomer, View::UIGiftBoxView);
  game.frames(2 * second);
  game.change([](server::Call& call) {
    auto& status = call.player.u_status;
    // Two points of stamina are missing and their recovery ends two intervals from now, so the
    // next one is a whole interval away. The other gauge lacks two points of 9 with 3600 seconds
    // to go, which makes 1800 seconds for each.
    status.stamina = status.max_stamina - 2;
    status.stamina_recovery_date = call.now + TimeSpan::seconds(2 * status.stamina_recovery_time);
    status.bp = 7;
    status.bp_recovery_date = call.now + TimeSpan::seconds(3600);
  });
  const auto alpha = [&](const char* path) { return game.find(path)->get<Widget>()->finalAlpha(); };
  game.frames();
  EXPECT_EQ(game.text("pt_bar"), "28/30");
  EXPECT_EQ(game.text("e_pt/label_number"), "7/9");
  EXPECT_TRUE(game.shows("fg_06"));
  EXPECT_FALSE(game.shows("fg_07"));

  // A good ten seconds later the countdown has taken the place of the number. Of the 30 minutes to
  // the next point about 29:49 are left; the patterns leave room for the frames spent on the way.
  game.frames(10 * second + 10);
  game.look("header/countdowns");
  EXPECT_EQ(std::pair(alpha("pt_bar/label_number"), alpha("label_s-pt_time")), std::pair(0.f, 1.f));
  EXPECT_THAT(game.text("label_s-pt_time"), testing::MatchesRegex("[0-9]:4[89]"));
  EXPECT_THAT(game.text("label_e-pt_time"), testing::MatchesRegex("0:29:4[789]"));

  // Enough for both points of stamina, but for just one of the other kind, whose second point
  // needs the full hour: 8/9. A full gauge has nothing to count down and shows its number again.
  game.pass(TimeSpan::minutes(31));
  game.frames(second);
  EXPECT_EQ(game.text("pt_bar"), "30/30");
  EXPECT_EQ(std::pair(alpha("pt_bar/label_number"), alpha("label_s-pt_time")), std::pair(1.f, 0.f));
  EXPECT_EQ(game.text("e_pt/label_number"), "8/9");
}

TEST(Header, LeadsBackByButtonAndKeyButNotByButtonInTheFirstTutorial) {
  Playing game(Newcomer, View::UIGiftBoxView);
  // Puts the player into the first tutorial, where neither the back button nor the menu's button
  // may do anything.
  gdUserData::General().SetTutorialInit(1);
  game.tap("btn_back");
  openMenu(game);
  EXPECT_EQ(game.view(), View::UIGiftBoxView);
  EXPECT_FALSE(isMenuOpen(game));

  gdUserData::General().SetTutorialInit(30);
  game.tap("btn_back");
  EXPECT_EQ(game.view(), View::UIHomeView);
  game.tap("btn_gift_box");
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);

  game.open(View::UIGiftBoxView);
  int taps = 0;
  // The new callback replaces the one that leads back, so the tap is counted and the view stays.
  UIHeaderTitle::GetUIHeaderTitle(UIBase::ViewHolder())->SetButtonEvent([&] { ++taps; });
  game.tap("btn_back");
  EXPECT_EQ(game.view(), View::UIGiftBoxView);
  EXPECT_EQ(taps, 1);
}

TEST(HeaderMenu, TellsWhatWaitsAndLeadsThere) {
  Playing game(Pauper, View::UIHomeView);
  // More gifts than the badge can show: 120 come out as "99 +".
  game.change([](server::Call& call) {
    for (int i = 0; i < 120; ++i) post(call, {RewardKind::eDovin, 0, 1}, "どうぞ。");
  });
  auto& areas = gdTable::Instance()->MissionArea;
  for (const auto* area : areas.GetList()) areas.Remove(area->mission_area_id);
  openMenu(game);
  int closed = 0;
  const auto menu = UIBase::ViewHolder()->Resident(Resource::ui_header_menu)->get<UIHeaderMenu>();
  const Token hearing = menu->onExecute.subscribe([&] { ++closed; });
  game.look("header/menu_1");
  EXPECT_TRUE(UIDialogHolder::Instance()->IsBlur());
  EXPECT_FALSE(game.find("btn_icon_event")->get<UICommonButton>()->isEnabled());  // there is none
  game.drag("btn_icon_arena", {-400, 0});
  game.look("header/menu_2");
  EXPECT_EQ(game.text("btn_icon_giftbox"), "プレゼント 99 +");
  EXPECT_EQ(game.text("btn_icon_info"), "おしらせ ！");

  game.back();
  EXPECT_FALSE(isMenuOpen(game));
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(UIDialogHolder::Instance()->IsBlur());
  // The back key was used up by closing the menu. Otherwise Home would have asked whether to end
  // the game.
  EXPECT_EQ(game.dialog(), "");
  openMenu(game);
  game.tap("btn_icon_help");  // on the page that it was left on
  EXPECT_TRUE(sight::frontDialog());
  game.back();
  openMenu(game);
  game.tap("btn_icon_giftbox");
  EXPECT_EQ(game.view(), View::UIGiftBoxView);
  EXPECT_FALSE(isMenuOpen(game));
  openMenu(game);
  game.tap("btn_menu_button");
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST(HeaderMenu, AButtonCanCarryTheMarkAlone) {
  Playing game(Newcomer, View::UIOptionView);
  const auto screen = game.find("ui_option(Clone)");
  // With the screen's own children hidden the tile stands alone, and it needs the screen's layer
  // to be drawn with it. The text found must then be the mark and nothing else.
  for (const auto& covered : screen->children()) covered->setActive(false);
  const auto tile = Resources::get().layout("UI/parts/menu_icon")->clone(screen, true);
  tile->setLayerOfTree(screen->layer());
  tile->add<UINoticeMenuButton>()->SetNoticeExclamationMark(true);
  game.look("header/menu_mark");
  EXPECT_EQ(game.text("menu_icon(Clone)"), "！");
}

TEST(HeaderMenu, LetsNoTapThroughToTheScreenWhileItOpens) {
  Playing game(Newcomer, View::UIHomeView);
  // Taken while no menu covers the building. The presses below go to this point and not to the
  // object, so whatever lies on top gets them.
  const Vec2 building = game.pointOf("btn_avatar");
  // Each pass opens and closes the menu once, waits until the button takes taps again, then opens
  // it and presses the building 0 to 8 frames later, in the midst of the animation.
  for (const int frames : {0, 1, 2, 3, 5, 8}) {
    openMenu(game);
    game.back();
    game.frames(15);
    game.settles = false;
    game.tap("anchor/btn_menu");
    game.frames(frames);
    game.press(building);
    game.settles = true;
    game.settle();
    ASSERT_EQ(game.view(), View::UIHomeView) << frames;
    if (isMenuOpen(game)) game.back();
  }
  // With the menu closed the same point does lead away, which proves that the presses above were
  // really held back.
  game.press(building);
  EXPECT_NE(game.view(), View::UIHomeView);
}

TEST(HeaderMenu, OpensOnceForTwoQuickTapsAndAgainInTheNextScene) {
  Playing game(Newcomer, View::UIGiftBoxView);
  game.settles = false;
  game.tap("anchor/btn_menu");
  game.frames(11);  // it has come
  game.tap("anchor/btn_menu");
  game.settle();
  EXPECT_TRUE(isMenuOpen(game));

  // Settling is still off, so the scene is left while the menu is closing. The menu must not stay
  // stuck in that state: one tap opens it in the next scene.
  game.tap("anchor/btn_menu");
  game.leave();
  game.open(View::UIGiftBoxView);
  game.tap("anchor/btn_menu");
  EXPECT_TRUE(isMenuOpen(game));
}

TEST(Poll, ComesEveryQuarterOfAnHourAndSoonerAfterAFailureOrAPause) {
  Playing game(Pauper, View::UIGiftBoxView);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.frames(2 * second);
  const auto polls = [&] { return game.asked(endpoints::BaseInterval).size(); };
  const auto pollsAfter = [&](double seconds) {
    const std::size_t before = polls();
    game.pass(TimeSpan::seconds(seconds));
    // The poll waits a second before it asks, so two seconds of frames are needed to see a request
    // that has just become due. They count towards the times below, too.
    game.frames(2 * second);
    return polls() - before;
  };
  EXPECT_EQ(polls(), 1u);
  // A return to the game brings a poll when the last reply is more than 30 seconds old. After 20
  // seconds it isn't yet; with 10 more and the frames between it is.
  EXPECT_EQ(pollsAfter(20), 0u);
  EXPECT_EQ(pollsAfter(10), 1u);

  bs::App->evResume.clear();  // from here on the time passes as if there were no pauses
  // Without pauses the period is 900 seconds: 890 and the frames stay just below it, 10 more pass
  // it. That poll is made to fail, and the next one follows after about 60 seconds instead: not at
  // 55, but with 5 more.
  EXPECT_EQ(pollsAfter(890), 0u);
  game.failNext(endpoints::BaseInterval, {.status = eStatusCodeTable::SC_ExceedItemLimit});
  EXPECT_EQ(pollsAfter(10), 1u);
  game.answer();
  EXPECT_EQ(pollsAfter(55), 0u);
  EXPECT_EQ(pollsAfter(5), 1u);

  UIHeaderRight::GetUIHeaderRight()->SetIntervaStop(true);
  // The 1000 seconds are longer than a whole period, so a poll that was merely put off would show
  // up here.
  EXPECT_EQ(pollsAfter(0) + pollsAfter(1000), 0u);
  UIHeaderRight::GetUIHeaderRight()->SetIntervaStop(false);
  EXPECT_EQ(pollsAfter(0), 1u);
}

TEST(Poll, MarksTheMenuWhileSomethingWaits) {
  Playing game(Pauper, View::UIGiftBoxView);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.frames(2 * second);
  EXPECT_EQ(game.text("anchor/btn_menu"), "！");  // the news
  gdUserData::Home().NewsCount = 0;
  // No poll comes in between; the button looks for itself every 10 seconds, and one frame more
  // makes sure that the time has passed.
  game.frames(10 * second + 1);
  EXPECT_EQ(game.text("anchor/btn_menu"), "！");  // the first mission
  game.change(cleared(10011, 1, 0, 0));
  gdUserData::Home().NewsCount = 0;
  game.frames(10 * second + 1);
  EXPECT_EQ(game.text("anchor/btn_menu"), "");
}

}  // namespace
