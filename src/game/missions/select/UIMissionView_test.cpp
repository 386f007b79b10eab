/*
 * Plays the mission screens through Playing, which taps, swipes and steps frames, and compares
 * what is on the screen with the choice kept in gdOutGame's Temp. A test starts from a prepared
 * player and a first view, then walks on as a finger would. Calls to `frames` give slides and
 * glides time to end before the next check. Rows are numbered from the newest down, so where 10040
 * is the newest mission button_002 stands for 10038. Several tests change tables, end dates or the
 * player in the middle of play, to see how screens already built cope.
 */
#include <gmock/gmock.h>

#include "app/device/Device.h"
#include "app/device/gsURLScheme.h"
#include "data/gdOutGame.h"
#include "engine/base/Files.h"
#include "engine/motion/Tween.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/developer/UINormalMissionStageSelect_Debug.h"
#include "game/missions/MissionProgress_test.h"
#include "game/missions/select/UINormalMissionStaminaDialog2.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Account.h"
#include "tests/tools/Playing.h"
#include "ui/web/WebView.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Returns a reference to the live Temp, so a later call sees what the taps in between have
// written.
const gdOutGameTemp& chosen() { return gdOutGame::Instance()->Temp; }

// Icons lie on the map sprite, so an icon's place in the window is its own position plus this one.
Vec2 mapPosition(Playing& game) { return game.find("scroll view/Sprite")->position().xy(); }

}  // namespace

TEST(MissionMap, LeadsFromHomeOverAStageToItsMissionsAndBack) {
  // 10013 is the last cleared mission, so the stage with 10014 heads the list as new and the one
  // below it counts as cleared.
  Playing game(withUnseen(clearedUpTo(10013), {20}), View::UIHomeView);
  game.tap("btn_mission");
  game.look("missions/map");
  EXPECT_TRUE(game.shows("kumo_eff"));
  EXPECT_FALSE(game.find("area_icon_012"));
  EXPECT_EQ(game.text("mission_stage_header"), "わかば島");
  EXPECT_TRUE(game.shows("mission_stage_list_001/stage/status_new"));
  EXPECT_TRUE(game.shows("mission_stage_list_002/stage/status_clear"));

  game.tap("mission_stage_list_002/stage");
  ASSERT_EQ(game.view(), View::UINormalMissionMissionSelectView);
  game.look("missions/mission_list");
  EXPECT_TRUE(game.shows("kumo_eff"));
  EXPECT_EQ(chosen().mission, 10013);

  // Tapping a row moves the mark alone. Temp.mission changes when btn_ok is tapped, which is why
  // 10013 must still stand there.
  game.tap("button_002");
  EXPECT_TRUE(game.shows("button_002/list_forcus"));
  EXPECT_FALSE(game.shows("button_000/list_forcus"));
  EXPECT_EQ(chosen().mission, 10013);  // until it is decided

  game.back();
  ASSERT_EQ(game.view(), View::UINormalMissionView);
  // The stage row sets Temp.mission to 0 before it changes the view, so the 10013 of the other
  // stage can't linger and the list picks 10014 itself.
  game.tap("mission_stage_list_001/stage");
  EXPECT_EQ(chosen().mission, 10014);
}

TEST(MissionMap, IsMovedByListsIconsAndFingers) {
  Playing game(Veteran, View::UINormalMissionView);
  game.look("missions/map_tower");
  EXPECT_EQ(chosen().area, 15);
  // A chosen area is brought to this one point of the window: the map shifts by (-192, -50) minus
  // the icon's own position.
  EXPECT_EQ(game.find("area_icon_015")->position().xy() + mapPosition(game), Vec2(-192, -50));

  game.tap("btn_area");
  // The tabs are disabled while the lists slide, and 30 frames let the slide end before a row is
  // tapped.
  game.frames(30);
  game.look("missions/map_areas");
  game.tap("mission_area_list_003/area");
  game.frames(40);
  game.look("missions/map_snow");
  EXPECT_THAT(game.text("mission_stage_header"), HasSubstr("かざはな峠"));
  // The arrow's tween runs on the chosen area's icon and rests on the one that was left.
  EXPECT_TRUE(game.find("area_icon_012/areaserect_arrow")->get<Tween>()->isEnabled());
  EXPECT_FALSE(game.find("area_icon_015/areaserect_arrow")->get<Tween>()->isEnabled());

  // No icon lies under this point, so a press here puts the list panel away or brings it back.
  // When it comes back no area is chosen: the area list is shown and the stage tab is hidden.
  const Vec2 bareMap{40, 400};
  game.press(bareMap);
  EXPECT_FALSE(game.find("btn_area"));
  game.press(bareMap);
  EXPECT_TRUE(game.shows("mission_area_list_000"));
  EXPECT_FALSE(game.shows("btn_stage"));
  game.press(bareMap);

  // A drag that starts on an icon must move the map and not count as a tap, so area 12 stays
  // chosen.
  game.drag("area_icon_012/area_icon_collider", {-150, 230});
  game.frames(70);
  game.look("missions/map_free");
  EXPECT_EQ(chosen().area, 12);
  game.tap("area_icon_013/area_icon_collider");
  game.frames(40);
  game.look("missions/map_marsh");
  EXPECT_EQ(chosen().area, 13);

  // The swipes ask for 1500 in all, but the map stops at (2048 - 960) / 2 = 544, where its edge
  // meets the window's. There anchor_w has faded out and anchor_e is fully visible.
  for (int i = 0; i < 3; ++i) game.swipe({20, 400}, {500, 0});
  EXPECT_EQ(mapPosition(game).x, (2048 - 960) / 2);
  EXPECT_EQ(game.find("anchor_w")->get<Widget>()->finalAlpha(), 0);
  EXPECT_EQ(game.find("anchor_e")->get<Widget>()->finalAlpha(), 1);
}

TEST(MissionMap, GlidesForDevelopersWithoutAList) {
  Playing game(Veteran, View::UINormalMissionView);
  // Puts the panel away first, so that the last check can tell that a developer's glide doesn't
  // bring it back.
  game.press({40, 400});
  const auto map = game.find("scroll view")->getInParents<UINormalMissionStageSelect_Debug>();
  // The call for 15 comes while the map still glides to 12 and is dropped, so icon 012 is the one
  // that ends at the focus point.
  map->Debug_AreaIconFocus(12);
  map->Debug_AreaIconFocus(15);  // while it glides there is no other way
  game.frames(40);
  EXPECT_EQ(game.find("area_icon_012")->position().xy() + mapPosition(game), Vec2(-192, -50));
  EXPECT_FALSE(game.find("btn_area"));
}

TEST(MissionMap, HasTheEventsOnItsOtherSide) {
  Playing game(Veteran, View::UINormalMissionView);
  game.tap("mode_change_btn");
  ASSERT_EQ(game.view(), View::UIEventMissionView);
  game.look("missions/events");
  game.tap("about_area_btn");
  EXPECT_THAT(game.find("DialogHolder")->getInChildren<WebView>()->address(), HasSubstr("festival"));
  // Back closes the web dialog and leaves the view alone; otherwise the stage row tapped next
  // would not be there.
  game.back();

  game.tap("mission_stage_list_002/stage");
  game.frames(20);
  game.look("missions/event_missions");
  game.back();
  EXPECT_EQ(game.view(), View::UIEventMissionView);

  game.tap("btn_area");
  // The button belongs to the stage tab, so it must be gone as soon as the slide starts, before
  // the 30 frames have passed.
  EXPECT_FALSE(game.shows("about_area_btn"));
  game.frames(30);
  game.tap("mission_area_list_001/area");
  game.frames(40);
  game.look("missions/events_trial");
  EXPECT_FALSE(game.shows("about_area_btn"));

  // Here the mission list is opened directly and not by a stage row, and back must still lead to
  // the event map.
  game.open(View::UIEventMissionMissionSelectView);
  game.back();
  EXPECT_EQ(game.view(), View::UIEventMissionView);
}

TEST(MissionMap, SaysSoWhileNoEventIsOpen) {
  Playing game(withUnseen(Newcomer, {20}), View::UIEventMissionView);
  game.look("missions/events_none");
  EXPECT_TRUE(game.shows("area_list/no_list"));
  // The normal side shares the panel but has areas to list, so the note has to be switched off
  // again.
  game.tap("mode_change_btn");
  game.tap("btn_area");
  EXPECT_FALSE(game.shows("area_list/no_list"));
}

TEST(MissionMap, OpensAtTheAreaThatALinkNamesOnce) {
  Playing game(Veteran, View::UIOptionView);
  // The named area is used up by the first opening. Opening the map anew gives the newest area,
  // 15, even though another link for 14 came in while the map was on the screen.
  gsURLScheme::Instance()->TransInfo.SetInformation(0, "14", "");
  game.open(View::UINormalMissionView);
  game.look("missions/map_volcano");
  EXPECT_EQ(chosen().area, 14);
  Device::get().linkOpened("app://game?view=world_map&arg1=14");  // the map is shown already
  game.open(View::UIOptionView);
  game.open(View::UINormalMissionView);
  EXPECT_EQ(chosen().area, 15);

  // One that is closed has no icon: the map stays bare until it is tapped.
  endArea(14, TimeSpan::seconds(-1));
  game.open(View::UIOptionView);
  gsURLScheme::Instance()->TransInfo.SetInformation(0, "14", "");
  game.open(View::UINormalMissionView);
  EXPECT_FALSE(game.find("btn_area"));
  // The press brings the area list, which must name the open areas and leave out the one that has
  // ended.
  game.press({40, 400});
  EXPECT_THAT(game.text("area_list"), AllOf(HasSubstr("あまおと沼"), Not(HasSubstr("ひだね山"))));
}

TEST(MissionMap, CountsDownAnAreasLastDaysAndThenRefusesItsStages) {
  Playing game(Newcomer, View::UINormalMissionView);
  EXPECT_FALSE(game.shows("mission_stage_header/area/label_ato"));
  // The largest whole unit is shown and the rest is cut off, not rounded: 99 days 23 hours gives
  // 99 days, 5 hours 59 minutes gives 5 hours, and 59 minutes 30 seconds gives 59 minutes. Under a
  // minute it reads 0, and past the end it shows dashes.
  const std::pair<TimeSpan, const char*> cases[] = {{TimeSpan::hours(99 * 24 + 23), "99日"},
                                                    {TimeSpan::minutes(5 * 60 + 59), "5時間"},
                                                    {TimeSpan::seconds(59 * 60 + 30), "59分"},
                                                    {TimeSpan::seconds(30), "0分"},
                                                    {TimeSpan::seconds(-30), "--分"}};
  for (const auto& [left, text] : cases) {
    endArea(11, left);
    // The label is refreshed in the row's OnUpdate, so frames must pass before the text is read.
    game.frames(2);
    EXPECT_EQ(game.text("mission_stage_header/area/label_period"), text);
  }
  game.look("missions/map_last_minutes");
  // The last case has left area 11 ended by 30 seconds. Its stage row is still on the screen, so
  // the refusal has to come from the check made at the tap.
  game.tap("mission_stage_list_001/stage");
  game.answer(Dialog::MISSION_JOIN_ERROR_DATE);
  EXPECT_EQ(game.view(), View::UINormalMissionView);
}

TEST(MissionClouds, StayUntilTheSecondIslandIsCleared) {
  // One mission short of the test below: with 10021 cleared the clouds stay, with 10022 they lift.
  Playing game(withUnseen(clearedUpTo(10021), {20}), View::UINormalMissionView);
  game.swipe({500, 300}, {-420, -200});
  game.frames(70);
  game.look("missions/clouds");
  EXPECT_TRUE(game.shows("kumo_eff"));
  EXPECT_FALSE(gsTutorial::IsClearSky());
}

TEST(MissionClouds, LiftOnceAfterTheSecondIsland) {
  Playing game(withUnseen(clearedUpTo(10022), {20}), View::UIOptionView);
  // Turned off so that the checks can catch the clouds while they lift and not after it.
  game.settles = false;
  game.open(View::UINormalMissionView);
  game.until([&] { return game.shows("kumo_eff"); });
  EXPECT_FALSE(game.shows("area_icon_013"));
  game.frames(15);
  createFolders("build/tour/missions");
  game.save("build/tour/missions/clouds_lifting.png");  // no `look`: nothing is within reach now
  // This back must be ignored during the lifting; the view is compared further down, once
  // everything has settled.
  game.back();
  EXPECT_FALSE(game.reaches("btn_back"));
  game.until([&] { return game.reaches("mission_stage_list_001/stage"); });
  game.settles = true;
  game.settle();
  EXPECT_EQ(game.view(), View::UINormalMissionView);
  EXPECT_FALSE(game.shows("kumo_eff"));
  EXPECT_EQ(chosen().area, 13);

  // After a new login the sky is clear from the start and nothing blocks the list. A single
  // PlayerTutorial request in all shows that the lifting was not reported a second time.
  game.restartLoggedIn(View::UINormalMissionView);
  EXPECT_FALSE(game.shows("kumo_eff"));
  EXPECT_TRUE(game.reaches("mission_stage_list_001/stage"));
  EXPECT_EQ(game.asked(endpoints::PlayerTutorial).size(), 1u);
}

TEST(MissionClouds, LeaveNoLockWhenTheSceneEndsMeanwhile) {
  Playing game(withUnseen(clearedUpTo(10022), {20}), View::UIOptionView);
  game.settles = false;
  game.open(View::UINormalMissionView);
  game.until([&] { return game.shows("kumo_eff"); });
  EXPECT_FALSE(game.reaches("btn_back"));
  game.settles = true;
  // Leaves while the lifting still blocks input. The sky does not count as cleared then, and the
  // taps that follow prove that the block went away with the scene.
  game.leave();
  EXPECT_FALSE(gsTutorial::IsClearSky());

  game.open(View::UIOptionView);
  game.tap("config_btn");
  ASSERT_EQ(game.view(), View::UIConfigView);
  game.back();
  EXPECT_EQ(game.view(), View::UIOptionView);
}

TEST(MissionReview, IsAskedForAfterTheLastIslandUntilItIsAnswered) {
  // Both answers must end the asking, so the whole course is played once for each, with a new
  // player.
  for (const auto reply : {Playing::Yes, Playing::No}) {
    Playing game(withUnseen(clearedUpTo(10039), {18, 19}), View::UINormalMissionView);
    EXPECT_EQ(game.dialog(), "");
    game.change(cleared(10040));
    game.restartLoggedIn(View::UINormalMissionView);
    game.look("missions/review");
    // The restart comes before any answer was given, so the question has to be there again.
    game.restartLoggedIn(View::UINormalMissionView);
    std::vector<std::string> opened;
    Device::get().openAddress = [&](const std::string& address) { opened.push_back(address); };
    game.answer(Dialog::SYSTEM_REVIEW, reply);
    EXPECT_EQ(opened.size(), reply == Playing::Yes ? 1u : 0u);
    game.restartLoggedIn(View::UINormalMissionView);
    EXPECT_EQ(game.dialog(), "");
  }
}

TEST(MissionList, KeepsHardClosedUntilNormalIsCleared) {
  Playing game(clearedUpTo(10038), View::UINormalMissionView);
  // The rows are 10039, 10038 and 10037 from the top. 10037 gets a result at both difficulties,
  // 10038 is cleared at normal, and 10039 is still open.
  game.change(cleared(10037, 2, 5));
  game.change(cleared(10037, 1, 5));
  game.tap("mission_stage_list_001/stage");
  EXPECT_EQ(game.text("rank_win/label_num"), "0");
  EXPECT_FALSE(game.shows("rank_ic/rank"));

  // Switches the list to hard. The marked row, 10039, is not cleared at normal, so it shows its
  // lock, loses the mark, and nothing can be decided.
  game.tap("diff_normal_btn");
  EXPECT_TRUE(game.shows("button_000/mission_lock_label"));
  EXPECT_FALSE(game.shows("button_000/list_forcus"));
  EXPECT_FALSE(game.find("btn_ok")->get<UIButtonEx>()->isEnabled());
  EXPECT_FALSE(game.shows("rank_win")) << "there is nothing to count";
  game.look("missions/mission_list_closed");

  game.tap("button_002");
  game.look("missions/mission_list_hard");
  EXPECT_TRUE(game.shows("button_002/status_complete"));
  EXPECT_EQ(game.find("rank_ic/rank")->get<Sprite>()->spriteName(), "guild_rank_font_s");

  // It opens at hard again, on the newest mission that can be played so.
  game.back();
  game.tap("mission_stage_list_001/stage");
  // 10039 is newer but locked at hard, so the mark falls on 10038.
  EXPECT_EQ(chosen().mission, 10038);
  game.tap("button_002");
  game.tap("btn_ok");
  EXPECT_EQ(chosen().mission, 10037);
  EXPECT_EQ(chosen().difficult, EMissionDifficult::eHard);
}

TEST(MissionList, KeepsTheMarkWhileAnotherScreenIsShown) {
  Playing game(Veteran, View::UINormalMissionView);
  game.tap("mission_stage_list_001/stage");
  game.tap("button_002");
  game.open(View::UIItemListView);
  game.back();
  EXPECT_TRUE(game.shows("button_002/list_forcus"));

  game.tap("btn_ok");
  // 10038 is the marked mission, taken out while the party screen is shown. On the way back the
  // mark has to move to a mission that still exists, or btn_ok would be disabled.
  gdTable::Instance()->Mission.Remove(10038);
  game.back();
  EXPECT_TRUE(game.find("btn_ok")->get<UIButtonEx>()->isEnabled()) << "that of another one";
}

// The server may take out what is on the screen.
TEST(MissionList, HidesWhatTheTablesHaveNoMore) {
  Playing game(Veteran, View::UINormalMissionView);
  gdTable& tables = *gdTable::Instance();
  game.tap("mission_stage_list_001/stage");
  // 10040 is the top row. The row built for it stays until it is touched: its detail button then
  // opens nothing, and a tap on the row itself makes it disappear.
  tables.Mission.Remove(10040);
  game.tap("button_000/btn01_s");
  EXPECT_EQ(game.dialog(), "");
  game.tap("button_000");
  EXPECT_FALSE(game.find("button_000"));
  EXPECT_FALSE(game.find("btn_ok")->get<UIButtonEx>()->isEnabled());
  game.tap("button_001");
  game.tap("btn_ok");
  ASSERT_EQ(game.view(), View::UINormalMissionPartySelectView);
  // Now the mission being prepared vanishes. The arrows must still be usable, and the start has to
  // end in the refusal dialog.
  tables.Mission.Remove(chosen().mission);
  for (const char* arrow : {"arrow_panel/btn_arrow_r", "arrow_panel/btn_arrow_l"}) {
    game.tap(arrow);
    game.frames(30);
  }
  game.tap("mission_start_btn");
  game.answer(Dialog::MISSION_JOIN_ERROR_DATE);

  game.open(View::UIOptionView);
  game.open(View::UINormalMissionView);
  // Areas are listed from 15 down, so row 002 is the one for area 13.
  tables.MissionArea.Remove(13);
  game.tap("btn_area");
  game.frames(30);
  EXPECT_FALSE(game.find("mission_area_list_002"));
  game.press({40, 400});  // closes the list
  EXPECT_FALSE(game.find("area_icon_013"));
  tables.MissionArea.Remove(15);
  // The icon of the removed area can still be tapped. That tap must drop the icon and lead to a
  // list without the area.
  game.tap("area_icon_015/area_icon_collider");
  game.frames(40);
  EXPECT_FALSE(game.find("area_icon_015"));
  EXPECT_THAT(game.text("area_list"), AllOf(HasSubstr("わかば島"), Not(HasSubstr("ほしふる塔"))));
}

TEST(MissionList, ShowsTheKeptMissionHoweverFarDownItIs) {
  Playing game(Veteran, View::UINormalMissionView);
  game.tap("mission_stage_list_001/stage");
  // Row 5 stands for 10035. Temp is written directly because the list reads the kept mission when
  // it opens, and it has to scroll until that row's button is within a finger's reach.
  for (const int row : {3, 5, 0}) {
    gdOutGame::Instance()->Temp.mission = 10040 - row;
    game.open(View::UIOptionView);
    game.open(View::UINormalMissionMissionSelectView);
    const std::string name = "button_00" + std::to_string(row);
    EXPECT_TRUE(game.shows(name + "/list_forcus")) << name;
    EXPECT_TRUE(game.reaches(name + "/btn01_s")) << name;
  }
}

TEST(MissionList, TellsOfACampaignsBonusesInTurnOnEveryRow) {
  Playing game(Veteran, View::UIEventMissionView);
  game.tap("mission_stage_list_002/stage");
  // Joins the labels of a row that are at least partly visible, so two that overlap in a fade give
  // a text equal to neither.
  const auto seen = [&](const std::string& row) {
    std::string text;
    for (const auto& label : game.find(row + "/conditions_text")->getAllInChildren<Label>())
      if (label->finalAlpha() > 0) text += label->text();
    return text;
  };
  // The first bonus stands at the end again to show that the turn starts over.
  for (const char* bonus : {"なかよし度2倍！", "経験値2倍！", "つかうスタミナ2分の1！", "なかよし度2倍！"}) {
    // The wait below ends at the first change of the text, which may be the middle of a fade; ten
    // frames let the next bonus stand alone.
    game.frames(10);
    EXPECT_EQ(seen("button_000"), bonus);
    EXPECT_EQ(seen("button_001"), bonus);
    game.until([&] { return seen("button_000") != bonus; });
  }
}

TEST(MissionDetail, ListsTreasuresAndMarksTheRanksThatWereReached) {
  Playing game(clearedUpTo(10012), View::UINormalMissionView);
  // The best rank here is A, so the A heading is marked as received further down while the S
  // heading stays plain.
  game.change(cleared(10012, 1, 4));
  game.tap("mission_stage_list_001/stage");
  game.tap("button_001/btn01_s");
  game.look("missions/detail");
  EXPECT_THAT(game.dialog(), HasSubstr(gdOutGameMissionSet{10012}.Master()->description));

  game.tap("btn_mvp");
  game.look("missions/detail_treasures");
  EXPECT_EQ(game.text("mission_treasure_panel/…/result_list_000"), "Sランクの報酬");
  // The treasure list is built without numbers, so no amount may appear in it.
  EXPECT_THAT(game.dialog(), Not(HasSubstr("×")));

  game.tap("btn_ladder");
  game.look("missions/detail_ranks");
  EXPECT_EQ(game.text("mission_achievement_panel/…/result_list_000"), "Sランクの報酬");
  EXPECT_THAT(game.text("mission_achievement_panel"), HasSubstr("Aランクの報酬 うけとりずみ"));
  game.back();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.view(), View::UINormalMissionMissionSelectView);
}

TEST(MissionStamina, FollowsTheHeaderWhileItIsOpen) {
  Playing game(Newcomer, View::UINormalMissionView);
  game.change([](server::Call& call) {
    auto& status = call.player.u_status;
    status.stamina = 12;
    // The date is the moment when stamina is full, one recovery time for each missing point. With
    // a maximum of 20 and 180 seconds a point, it would lie 8 * 180 = 1440 seconds ahead.
    status.stamina_recovery_date =
        call.now + TimeSpan::seconds((status.max_stamina - 12) * status.stamina_recovery_time);
  });
  UINormalMissionStaminaDialog2::Open(24);
  game.settle();
  game.look("missions/stamina");
  EXPECT_EQ(game.text("label_cost_num"), "24");
  EXPECT_EQ(game.text("label_stamina_num_req"), "12");
  // Twelve hours fill the stamina up, and the open dialog has to follow without being opened
  // again.
  game.pass(TimeSpan::hours(12));
  game.frames(70);
  EXPECT_EQ(game.text("label_stamina_num_req"), game.text("label_stamina_num_max"));
  game.tap("btn_dialog_l");
  EXPECT_EQ(game.dialog(), "");
}

TEST(MissionStamina, SwallowsTheBackKeyOnItsWayToTheShop) {
  Playing game(Newcomer, View::UINormalMissionView);
  UINormalMissionStaminaDialog2::Open(24);
  game.settles = false;
  game.tap("btn_dialog_r");
  // Pressed between the closing of the dialog and the coming of the shop. It must not cancel the
  // change of view, and the later back must still find the mission map in the history.
  game.back();
  game.settle();
  ASSERT_EQ(game.view(), View::UIShopTop);
  game.settles = true;
  game.back();
  EXPECT_EQ(game.view(), View::UINormalMissionView);
}
