/*
 * Plays the home screen through a Playing game and reads back what its player would see. The tests
 * prepare a player, open a view and look up objects by path for their texts, activity and places.
 * Popups, banners and the ticker come some frames after the view, so the game is run until a
 * condition holds. The game's clock can be moved on by minutes or days, which brings polls, ends
 * of events and midnight into a test.
 */
#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdHome.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/header/UIHeaderRight.h"
#include "protocol/Account.h"
#include "protocol/News.h"
#include "server/Rewards.h"
#include "server/home/LoginBonusAnswers.h"
#include "tables/gdTable.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_PVP.h"
#include "tables/rows/ViewResourceTable.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Sight.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIViewHolder.h"

namespace {

constexpr int second = 30;  // frames
constexpr const char *normalPopup = "ui_login_bonus_normal(Clone)", *periodPopup = "ui_login_bonus(Clone)";

// One who was last here so many days ago, and has had so many days of the festival.
Prepare after(int days, std::uint16_t festivalDays = 0) {
  // Newcomer fills in the player first, and the logins are then set over that, so the order
  // matters.
  return [=](server::Call& call) {
    Newcomer(call);
    auto& logins = call.own<server::Logins>();
    // after(30) puts the last bonus 30 * 24 * 60 = 43200 minutes back.
    logins.last_bonus_date = call.now - TimeSpan::minutes(days * 24 * 60);
    // The count is of the days before today: with festivalDays 2, today becomes the festival's
    // third day.
    logins.u_loginbonus_sp = {{.sp_loginbonus_id = 1, .login_cnt = festivalDays}};
  };
}

void waitFor(Playing& game, const char* path) {
  game.until([&] { return bool(game.find(path)); });
}
void waitForPoll(Playing& game) {
  // Banner stays empty until a poll has been answered, so it tells that the reply is in.
  game.until([] { return !gdUserData::Home().Banner.empty(); });
  game.settle();
}
void expectBackKeyToAsk(Playing& game) {
  // A popup in front would stand in the way of this question, so its coming shows that no bonus is
  // left. No keeps the player at home, where the test can go on.
  game.back();
  game.answer(Dialog::OPTION_BACK_TO_TITLE, Playing::No);
}

// ---- the harbour

TEST(Home, ShowsTheLeaderAndTheHarbour) {
  Playing game(Newcomer, View::UIHomeView);
  waitForPoll(game);
  game.frames(second);
  game.look("home/harbour");
  EXPECT_EQ(game.text("character_status"), "ミナト");
  EXPECT_TRUE(game.find("rarity/star_2")->isActiveInTree());
  // What must be off is asked for its own flag, since a hidden parent alone would also make
  // isActiveInTree false.
  EXPECT_FALSE(game.find("rarity/star_3")->isActive());
  EXPECT_TRUE(game.find("chara_clip/character")->get<Picture>()->texture());
  EXPECT_EQ(game.text("btn_gift_box"), "プレゼント 10");
  EXPECT_EQ(game.text("btn_news"), "おしらせ ！");
  // A newcomer has no guild; the calendar test sets one and expects this label to tell its name.
  EXPECT_FALSE(game.find("left/guildname")->isActive());
  EXPECT_TRUE(game.find("btn_arena/…/fire (2)")->isActiveInTree());
  game.back();
  game.answer(Dialog::OPTION_BACK_TO_TITLE);
  EXPECT_EQ(game.view(), 0);
}

TEST(Home, HasRoomForEveryCompanion) {
  Playing game(Veteran);
  for (std::uint16_t unit = 1; unit <= 30; ++unit) {
    // The leader is the first of party 1. It is written before home is opened, and the gift box in
    // between makes each round enter home anew.
    gdUserData::Party().PartyList.find(1)->unit_id[0] = unit;
    game.open(View::UIHomeView);
    game.look(formatText("home/leader_{0:D2}", unit));
    game.open(View::UIGiftBoxView);
  }
}

TEST(Home, FollowsTheCalendarOfEventsAndArena) {
  Playing game(Newcomer);
  gdTable& tables = *gdTable::Instance();
  for (const auto* area : tables.MissionArea.GetList()) tables.MissionArea.Remove(area->mission_area_id);
  // The only area left ends at 13:00, so the game's clock has to start less than 61 minutes before
  // that for the event to be open now and over after the pass below.
  tables.MissionArea.AddParams(R"([{"mission_area_id":999,"type":1,
      "disp_op_date":"2026-01-01 00:00:00","disp_ed_date":"2026-01-01 13:00:00"}])");
  tables.PVP.Remove(1);
  gdUserData::Guild().Guild.guild_id = 1;
  gdUserData::Guild().Guild.name = "あかりをともす十人の会";
  game.open(View::UIHomeView);
  waitForPoll(game);
  game.look("home/festival");
  EXPECT_TRUE(game.reaches("btn_event"));
  EXPECT_FALSE(game.find("btn_arena/…/fire (1)")->isActive());
  EXPECT_EQ(game.text("guildname"), "あかりをともす十人の会");

  // Home isn't opened again, so it has to notice the end of the event while it stands.
  game.pass(TimeSpan::minutes(61));
  EXPECT_FALSE(game.reaches("btn_event"));
  EXPECT_FALSE(game.find("bg_texture/bg_event_shadow")->isActive());
}

TEST(Home, TickerTellsTheMostUrgentMessageThatHolds) {
  Playing game(Newcomer, View::UIHomeView);
  waitForPoll(game);
  const DateTime past = DateTime::of(2025, 1, 1), soon = DateTime::of(2026, 1, 2),
                 far = DateTime::of(2027, 1, 1);
  // Both messages with 9 are out: one ended in 2025, the other begins in 2027. Of the two with 5,
  // the one that ends on 2026-01-02 comes first, and once a day has passed only the one until 2027
  // holds. Each is set by itself and must leave the earlier ones in place.
  for (const bsNetResCommonHomeMessage& message : {bsNetResCommonHomeMessage{11, 9, "おわった", past, past},
                                                   {12, 5, "さき", past, soon},
                                                   {13, 5, "あと", past, far},
                                                   {14, 9, "まだ", far, far}})
    gdUserData::Home().HomeMessage.set({message});
  game.until([&] { return game.text("guide") == "さき"; });
  game.pass(TimeSpan::minutes(24 * 60));
  game.until([&] { return game.text("guide") == "あと"; });
}

// ---- banners

// Which stands in the middle, and whose dot is marked.
std::pair<int, int> bannerShown(Playing& game) {
  // -1 stands for none, as while the banners move or before there are any. Two equal numbers mean
  // that banner and dot agree.
  std::pair shown(-1, -1);
  for (int i = 0; game.find(formatText("maker_{0:D2}", i)); ++i) {
    if (game.reaches(formatText("btn_home_banner{0:D2}", i))) shown.first = i;
    // The marked dot has colour markup around it, so its text differs from the plain one.
    if (game.text(formatText("maker_{0:D2}", i)) != "●") shown.second = i;
  }
  return shown;
}

TEST(Banners, GoRoundFromTheMiddleOneAndFollowTheFinger) {
  Playing game(Newcomer, View::UIHomeView);
  waitForPoll(game);
  // Four banners begin with 4 / 2 = 2, then go on to 3, 0 and 1. Five seconds hold the wait of
  // three and the move itself.
  for (const int next : {2, 3, 0, 1})
    game.until([&] { return bannerShown(game) == std::pair(next, next); }, 5 * second);
  // Pulling to the right brings the left neighbour, 0, to the middle; scrolling on from 1 by
  // itself would bring 2.
  game.drag("btn_home_banner01", {200, 0});
  game.until([&] { return bannerShown(game) == std::pair(0, 0); }, second);

  game.pass(TimeSpan::minutes(1));  // the poll makes them anew
  // From 0 the next would be 1, so 2 within this time shows that the list began anew at its
  // middle.
  game.until([&] { return bannerShown(game) == std::pair(2, 2); }, 2 * second);
  // Eight would mean that the old banners had not been cleared.
  EXPECT_EQ(game.find("uigrid")->childCount(), 4);
}

TEST(Banners, OpenTheirPagesAndMarkTheirNewsAsRead) {
  Playing game(Newcomer, View::UIHomeView);
  waitForPoll(game);
  const int unread = gdUserData::Home().NewsCount;
  // The order is that in which they come round, beginning with the middle one.
  for (const char* banner :
       {"btn_home_banner02", "btn_home_banner03", "btn_home_banner00", "btn_home_banner01"}) {
    game.until([&] { return game.reaches(banner); });
    game.tap(banner);
    EXPECT_TRUE(sight::frontDialog());
    game.look("home/banner_page");
    game.back();
  }
  // Only banners with a news_id that are still new send a request, and two of the four are such.
  EXPECT_EQ(game.asked(endpoints::NewsRead).size(), 2u);
  EXPECT_EQ(gdUserData::Home().NewsCount, unread);  // the list was never fetched, and can't be counted
  // The next poll brings the server's own count, which is lower by the two that were read.
  game.pass(TimeSpan::minutes(1));
  game.until([&] { return gdUserData::Home().NewsCount == unread - 2; });
}

// ---- login bonuses

TEST(LoginBonus, ComesInItsOrderAndOnceALogin) {
  Playing game(after(30), View::UIHomeView);
  waitFor(game, normalPopup);
  UIHeaderRight::onPolled();  // a reply meanwhile doesn't give the gift away
  // The label says 12 under the daily popup and 13 once the festival's has come, so it rises with
  // the popups and not with the poll.
  EXPECT_EQ(game.text("btn_gift_box"), "プレゼント 12");
  waitFor(game, periodPopup);
  EXPECT_EQ(game.text("btn_gift_box"), "プレゼント 13");
  EXPECT_EQ(game.text("title_bg"), "港のかんげい祭り");
  game.back();
  game.tap("btn_ok");
  game.frames(3 * second);
  game.look("home/comeback");
  EXPECT_EQ(game.text("title_bg"), "おかえりなさい！");
  // Five days leave three of the eight slots inactive, and these add no text.
  EXPECT_EQ(game.text("Scroll View/grid"), "1日目 2日目 3日目 4日目 5日目");
  game.tap("btn_ok");
  expectBackKeyToAsk(game);

  game.tap("btn_gift_box");
  game.back();
  // Longer than the 0.1 seconds that popUp waits, so a bonus given twice would be up by now.
  game.frames(2 * second);
  EXPECT_EQ(game.dialog(), "");
  expectBackKeyToAsk(game);
}

TEST(LoginBonus, ShowsTheDaysAroundTodayAndSlidesOn) {
  const struct {
    int today, first, shown;
    // The festival has 14 days. On day 10 the row begins three days earlier, at 7, and slides by
    // one from 220 to 105, since day 14 is still to come in. From day 11 it begins at 8 with the
    // last seven, and stays. On day 3 there is no slide yet, as today isn't in the fourth place.
    float x;
  } cases[] = {{3, 1, 8, 220}, {4, 1, 8, 105}, {10, 7, 8, 105}, {11, 8, 7, 220}, {14, 8, 7, 220}};
  for (const auto& [today, first, shown, x] : cases) {
    SCOPED_TRACE(today);
    Playing game(after(1, today - 1), View::UIHomeView);
    waitFor(game, periodPopup);
    // The pauses take 5 seconds and the slide about 1.9, which leaves about one for the opening
    // tweens.
    game.frames(8 * second);
    // An exact comparison holds because slide ends by clamping x to its goal.
    EXPECT_EQ(game.find("Scroll View/grid")->position().x, x);
    for (int i = 0; i < 8; ++i) {
      const auto slot = game.find(formatText("grid/day{0:D2}", i));
      const int day = first + i;
      EXPECT_EQ(sight::textOf(*slot), i < shown ? formatText("{0}日目", day) : "");
      EXPECT_EQ(slot->find("sumi_today")->isActiveInTree(), day == today);
      EXPECT_EQ(slot->find("ic_sumi")->isActiveInTree(), day <= today);
    }
    if (today == 10) game.look("home/bonus_day_10");
  }
}

TEST(LoginBonus, ComesToWhoStaysOverMidnight) {
  Playing game(after(1), View::UIHomeView);
  game.tap("btn_ok");
  expectBackKeyToAsk(game);

  // Home stays open all the while, so the new day's bonuses must come without a new visit.
  game.pass(TimeSpan::hours(13));
  waitFor(game, normalPopup);
  waitFor(game, periodPopup);
  // Slots are counted from 0, so day01 is the festival's second day.
  EXPECT_TRUE(game.find("grid/day01/sumi_today")->isActiveInTree());
  game.tap("btn_ok");
  // With the popups over, nothing is held back from the label any more.
  EXPECT_EQ(game.text("btn_gift_box"), formatText("プレゼント {0}", gdUserData::Home().BoxCount));
  expectBackKeyToAsk(game);
}

TEST(LoginBonus, ComesWithoutALeaderToo) {
  Playing game(after(1));
  // Without a party there is no leader to draw, and the bonuses must not wait for one.
  gdUserData::Party().ActivePartyId = 0;
  game.open(View::UIHomeView);
  EXPECT_FALSE(game.find("left/character_status")->isActive());
  game.tap("btn_ok");
  expectBackKeyToAsk(game);
}

TEST(LoginBonus, WaitsUntilTheMenuIsClosed) {
  Playing game(after(1));
  game.settles = false;
  UIViewHolder::defaultView = View::UIHomeView;
  bsSceneManager::Instance()->Request(bsScene::HOME);
  // This is the first thing that CanShowLoginBonus asks for. The menu has to be opened right then,
  // as popUp waits only 0.1 seconds, three frames, before it asks.
  game.until([&] { return game.view() && !UIBase::ViewHolder()->IsDisableChange(); });
  game.tap("anchor/btn_menu");
  waitForPoll(game);
  game.frames(second);
  EXPECT_EQ(game.dialog(), "");
  game.back();
  waitFor(game, normalPopup);
}

TEST(LoginBonus, WaitsForThePartyToBeDownloaded) {
  const auto withSomebodyNew = [](server::Call& call) {
    after(1)(call);
    // One assignment both names the gift and puts companion 5 in the party's fourth place, so that
    // the party needs a download.
    give(call, {.type = RewardKind::eUnit, .value = call.player.u_party[0].unit_id4 = 5, .num = 1});
  };
  Playing game(withSomebodyNew, 0, Packed::Bundles::OfTheTwoDownloads);
  game.settles = false;
  game.open(View::UIHomeView);
  waitFor(game, "bg_fooot");
  EXPECT_FALSE(game.find(normalPopup));
  waitFor(game, normalPopup);
  EXPECT_FALSE(game.find("bg_fooot"));
  EXPECT_TRUE(game.find("chara_clip/character")->get<Picture>()->texture());
}

TEST(Home, LeadsOnAtOnceInTheFirstTutorial) {
  Playing game(after(1), View::UIGiftBoxView);
  gdUserData::General().SetTutorialInit(1);
  // The reply is held back as long as the token lives, so the change of view can't depend on it.
  const Token held = game.hold(endpoints::PlayerTutorial);
  game.open(View::UIHomeView);
  EXPECT_EQ(game.view(), View::UITutorialDownloadView);
  // The flag still being false means that the daily bonus has not been used up and can come later.
  EXPECT_FALSE(gdOutGame::Instance()->NormalLogin);
}

TEST(Home, CanBeLeftInEveryFrame) {
  Playing game(after(1), View::UIGiftBoxView);
  const auto holder = UIBase::ViewHolder();
  const auto goTo = [&](int view) {
    // ChangeView refuses while another change is under way, so it is asked again until it agrees.
    game.until([&] { return holder->ChangeView(view); });
    game.until([&] { return game.view() == view; });
  };
  game.settles = false;
  int backs = 0;  // that no handler of home has taken
  // Pushed before home is opened, it lies below home's handlers and is reached only when none of
  // them is left.
  const Token lowest = bs::App->PushApplicationBack([&] { ++backs; });
  bool hasSeenAll = false;
  // Round 0 leaves at once, round 1 after one frame, and so on until the festival's popup has been
  // left at less than half its alpha.
  for (int frame = 0; !hasSeenAll; ++frame) {
    SCOPED_TRACE(frame);
    ASSERT_LT(frame, 10 * second);
    // Clearing both flags makes the bonuses due again in every round.
    gdOutGame::Instance()->NormalLogin = gdOutGame::Instance()->SpecialLogin = false;
    goTo(View::UIHomeView);
    for (int i = 0; i < frame; ++i) {
      game.frames();
      if (const auto ok = game.find("btn_ok")) ok->get<UICommonButton>()->OnTapButton();
    }
    hasSeenAll = game.find(periodPopup) && game.find(periodPopup)->get<Panel>()->finalAlpha() < 0.5f;
    goTo(View::UIGiftBoxView);
    game.settle();
    ASSERT_EQ(game.dialog(), "");
    ASSERT_FALSE(UIDialogHolder::Instance()->IsBlur());
    ASSERT_TRUE(game.reaches("btn_allget"));
    game.back();
    // One back key a round has to reach the lowest handler; a handler that home left behind would
    // take it, and the count would lag.
    ASSERT_EQ(backs, frame + 1);
  }
}

}  // namespace
