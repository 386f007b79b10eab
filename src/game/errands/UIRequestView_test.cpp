/*
 * Plays the errand screens against a test server: taps go to objects by name, and the checks read
 * the texts on screen, the requests that were sent and the data the game holds. Each test starts
 * its own game through OnErrands, where time passes by game.pass and the frames after it let the
 * list notice. The four numbers read from the right-hand side are all errands, free ones, running
 * ones and finished ones, so 12 10 1 1 is the usual start.
 */
#include <gmock/gmock.h>

#include "app/bsServerTime.h"
#include "data/gdGiftBox.h"
#include "data/gdHome.h"
#include "data/gdItem.h"
#include "data/gdOutGame.h"
#include "data/gdRequest.h"
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "entities/gdUnit.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/units/list/UIUnitList_Sort.h"
#include "protocol/Request.h"
#include "protocol/StatusCode.h"
#include "server/Call.h"
#include "tables/rows/M_Request.h"
#include "tests/tools/LostReply.h"
#include "ui/list/UIListBase.h"

using namespace testing;

namespace {

// The veteran's companion 22 is back from errand 2, and 28 is on errand 3 for 42 more minutes.
struct OnErrands : Playing {
  explicit OnErrands(const Prepare& player = Veteran) : Playing(player, View::UIRequestView) {}

  // The position lies far beyond the end and is cut to it, so the length of the list needn't be
  // known. The named row serves to find the list.
  void scrollToEnd(std::string_view row) {
    find(row)->getInParents<UIListBase>()->SetScrollPosition(1e6);
    frames(3);
  }
  // One of the first companions, who stand last in the picker.
  void pick(int unit_id) {
    if (reaches("unit_000")) scrollToEnd("unit_000");
    const auto& units = UIUnitList_Sort::Result();
    // Tiles are named by their place in the sorted result: a companion at index 21 is unit_021.
    tap(formatText("unit_{0:D3}", std::ranges::find(units, unit_id, &gdUnit::unit_id) - units.begin()));
  }
  void rest(int frameCount) {
    frames(frameCount);
    settle();
  }
};

// The row belongs to the table that the game itself reads, so a changed date counts from the next
// look at the list. The errand must be in the table.
Table::M_RequestRow& errandRow(int request_id) {
  return const_cast<Table::M_RequestRow&>(*gdTable::Instance()->Request.Item(request_id));
}

}  // namespace

TEST(Errands, AreListedByTheirState) {
  OnErrands game;
  game.look("errands/all");
  EXPECT_EQ(game.text("right"), "12 10 1 1");
  EXPECT_THAT(game.text("item_000"), AllOf(HasSubstr("かかる時間 00 : 03 : 00"), EndsWith("たのむ")));
  EXPECT_THAT(game.text("item_001"), AllOf(HasSubstr("のこり時間 00 : 00 : 00"), EndsWith("うけとる")));
  EXPECT_THAT(game.text("item_002"), AllOf(HasSubstr("のこり時間 00 : 26 :"), EndsWith("よびもどす")));
  game.tap("btn_in_progress");
  game.look("errands/in_progress");
  EXPECT_THAT(game.text("item_000"), HasSubstr("網をなおして"));
  game.tap("btn_completed");
  game.look("errands/completed");
  EXPECT_THAT(game.text("item_000"), HasSubstr("手紙をとどけて"));

  game.tap("btn_accepting");
  game.scrollToEnd("item_000");
  game.look("errands/accepting");
  game.tap("item_009/btn_reward_detail");
  game.look("errands/rewards");
  EXPECT_THAT(game.dialog(), AllOf(StartsWith("おつかいの報酬"), HasSubstr("大成功！"),
                                   HasSubstr("ドヴィン 5,000"), Not(HasSubstr("プレゼント"))));
  game.back();

  // No row watches the running one under this filter.
  game.pass(TimeSpan::minutes(27));
  game.rest(70);
  // Errand 3 had less than 27 minutes left and has moved from running to finished without a tap.
  EXPECT_EQ(game.text("right"), "12 10 0 2");
  EXPECT_FALSE(game.find("requests/empty")->isActiveInTree());
  game.tap("btn_in_progress");
  game.look("errands/none");
  EXPECT_EQ(game.text("requests/empty"), "おつかいに出ているなかまはいません。");
}

TEST(Errands, StayWhereTheyAreWhenSomebodyIsSentOrComesHome) {
  OnErrands game;
  const auto place = [&] {
    return game.find("requests_view/grid")->getInParents<UIListBase>()->ScrollPosition();
  };
  game.tap("btn_accepting");
  game.scrollToEnd("item_000");
  const float end = place();
  game.tap("item_009/btn_00");
  game.pick(8);
  game.tap("btn_decide");
  EXPECT_EQ(game.text("right"), "12 9 2 1");
  // One free errand fewer makes row 8 the last, and it is still within reach although the picker
  // was shown in between.
  EXPECT_TRUE(game.reaches("item_008/btn_00"));
  const float newEnd = place();
  EXPECT_LT(newEnd, end);

  game.pass(TimeSpan::minutes(27));
  game.rest(70);
  EXPECT_EQ(game.text("right"), "12 9 1 2");
  // The rebuild when errand 3 ends keeps the position; tapping the open tab again goes to the top.
  EXPECT_EQ(place(), newEnd);
  game.tap("btn_accepting");
  EXPECT_EQ(place(), 0);
}

TEST(Errands, StayListedBeyondTheirDisplayOnlyWhileSomebodyIsOnThem) {
  OnErrands game;
  const auto past = *Table::Date::parse("2025-01-01 00:00:00");
  for (const int id : {1, 2, 3}) errandRow(id).disp_ed_date = past;
  // Errand 1 has nobody on it and errand 2 is past its ed_date too, so both go. Errand 3 stays: 12
  // less 2 is 10, with 9 free and 1 running.
  errandRow(2).ed_date = past;
  game.tap("btn_all");
  EXPECT_EQ(game.text("right"), "10 9 1 0");
  EXPECT_THAT(game.text("item_000"), HasSubstr("見はりをかわって"));
}

TEST(Errands, KeepACompanionFromMissionsAndPayWhatTheyList) {
  OnErrands game([](server::Call& call) {
    Veteran(call);
    call.player.u_request.clear();
  });
  game.tap("item_001/btn_00");
  game.pick(8);
  game.look("errands/start");
  game.back();
  EXPECT_THAT(game.asked(endpoints::RequestStart), IsEmpty());
  game.pick(8);
  game.tap("btn_decide");
  EXPECT_EQ(game.view(), View::UIRequestView);
  EXPECT_EQ(game.text("right"), "12 11 1 0");

  btl::BattlePrepare::selectMission(10011, 1);
  gdOutGame::InitMission(true);
  game.open(View::UINormalMissionPartySelectView);
  // The party is refused while somebody in it is on an errand.
  game.tap("mission_start_btn");
  game.look("errands/kept_from_a_mission");
  game.answer(Dialog::MISSION_JOIN_ERROR_IRAI);

  game.open(View::UIGiftBoxView);
  game.pass(TimeSpan::minutes(15));
  game.tap("anchor/btn_menu");
  game.look("errands/badges");
  EXPECT_TRUE(game.find("btn_icon_kyokai/…/bagge")->isActiveInTree());
  game.until([] { return gdUserData::Home().RequestCount == 1; });
  game.tap("btn_icon_kyokai");
  game.tap("item_001/btn_02");
  game.tap("btn_next");
  game.look("errands/paid");
  // The outcome varies, so the expected pay is chosen by what the server answered.
  const bool isGreat = gdUserData::Request().Reward.success_degree == gdRequestReward::BigSuccess;
  EXPECT_THAT(
      game.text("mission_achievement_panel"),
      isGreat ? "大成功！ ドヴィン 300 丈夫な麻糸 × 1 おにぎり × 1" : "成功 ドヴィン 100 丈夫な麻糸 × 1");
  game.tap("btn_dialog_c");
  EXPECT_EQ(game.text("right"), "12 12 0 0");
  EXPECT_EQ(gdUserData::Item().GetItem(11)->num, 121u);
  EXPECT_EQ(gdUserData::Home().RequestCount, 0);
  game.open(View::UIGiftBoxView);
  EXPECT_THAT(game.text("gift_box_list_000"), StartsWith(isGreat ? "ドヴィン 300枚" : "ドヴィン 100枚"));
  game.checkStore();
}

// Both set out while the clock was five years ahead. That it is right again is news of the next day, which
// comes while they are on the screen.
TEST(Errands, EndInTimeThoughTheClockWasAheadAtTheirStart) {
  OnErrands game;
  const DateTime far = DateTime::of(2031, 1, 1);
  // Takes the server's list as well as the game's, which are changed alike so that the two agree.
  const auto beginAhead = [&](auto& errands) {
    for (bsNetResCommonRequest& running : errands) running.ed_datetime = far;
  };
  // Under the first tab rows watch the running errands; under the second none does, so the list
  // must notice by itself.
  for (const char* tab : {"btn_all", "btn_accepting"}) {
    game.server().change(game.playerId(), [&](server::Call& call) { beginAhead(call.player.u_request); });
    beginAhead(gdUserData::Request().Request);
    bsServerTime::get().SetServerTime(far - TimeSpan::minutes(1));
    game.tap(tab);
    EXPECT_EQ(game.text("right"), "12 10 2 0");
    game.pass(TimeSpan::days(1));
    // The end in the game's own data falls back below the false one once the new day's news has
    // come.
    game.until([&] { return gdUserData::Request().Request.find(3)->ed_datetime < far; });
    game.pass(TimeSpan::hours(1));
    game.rest(70);
    EXPECT_EQ(game.text("right"), "12 10 0 2");
  }
  game.checkStore();
}

TEST(Errands, EndWithTheEffectOfTheirOutcome) {
  OnErrands game;
  std::map<bool, int> seen;
  // Collects again and again until both outcomes have been seen, at most 20 times.
  for (int time = 0; time < 20 && seen.size() < 2; ++time) {
    // Errand 2 with companion 8 ends at this very moment, so its pay can be fetched at once.
    game.change([](server::Call& call) { call.player.u_request = {{2, 8, call.now}}; });
    game.tap("btn_completed");
    game.tap("item_000/btn_02");
    const bool isGreat = gdUserData::Request().Reward.success_degree == gdRequestReward::BigSuccess;
    EXPECT_EQ(game.text("banner"), isGreat ? "大成功！" : "成功");
    // Just the first showing of each outcome is pictured; the lookup also makes the entry that
    // seen.size() counts.
    if (!seen[isGreat]++) game.look(isGreat ? "errands/great_success" : "errands/success");
    game.back();
    EXPECT_THAT(game.text("mission_achievement_panel"), StartsWith(isGreat ? "大成功！" : "成功"));
    game.back();
  }
  EXPECT_EQ(seen.size(), 2u);
}

TEST(Errands, KeepTheirPayWhenTheyEndBeforeACallBack) {
  OnErrands game;
  game.tap("btn_in_progress");
  game.tap("item_000/btn_01");
  game.look("errands/call_back");
  game.tap("btn_cancel");
  game.tap("item_000/btn_01");
  game.pass(TimeSpan::minutes(27));
  game.rest(70);
  EXPECT_THAT(game.text("list_request"), HasSubstr("おかえり"));
  // The list behind the dialog has moved on as well, through the dialog's own row.
  EXPECT_EQ(game.text("right"), "12 10 0 2");
  game.tap("btn_decide");
  // One request in all: btn_cancel sent none.
  EXPECT_THAT(game.asked(endpoints::RequestCancel), ElementsAre(R"({"request_id":3})"));
  EXPECT_THAT(game.dialog(), HasSubstr("このおつかいは、おわりました。"));
  game.answer();
  EXPECT_EQ(game.text("right"), "12 10 0 2");
  game.checkStore();

  game.tap("btn_accepting");
  game.tap("item_000/btn_00");
  game.pick(1);
  game.tap("btn_decide");
  game.tap("btn_in_progress");
  game.tap("item_000/btn_01");
  game.tap("btn_decide");
  EXPECT_EQ(game.text("right"), "12 10 0 2");
  game.checkStore();
}

TEST(Errands, GoOnAfterARefusal) {
  using namespace eStatusCodeTable;
  OnErrands game;
  for (const int status : {SC_NotOpenRequest, SC_ClosedRequest}) {
    game.tap("btn_accepting");
    game.scrollToEnd("item_000");
    game.tap("item_009/btn_00");
    game.pick(1);
    game.failNext(endpoints::RequestStart, {.status = status});
    game.tap("btn_decide");
    game.answer();
    EXPECT_EQ(game.view(), View::UIRequestView);
    EXPECT_TRUE(game.find("btn_all/checkmark")->isActiveInTree());
    EXPECT_TRUE(game.reaches("item_000")) << "another list begins at its top";
  }
  // The game takes errand 2 for finished while the server says no; it stays listed and can be
  // tried again.
  game.failNext(endpoints::RequestResult, {.status = SC_NotOverRequest});
  game.tap("item_001/btn_02");
  EXPECT_THAT(game.dialog(), HasSubstr("まだ、おつかいから帰っていません。"));
  game.answer();
  EXPECT_EQ(game.text("right"), "12 10 1 1");
  EXPECT_TRUE(game.reaches("item_001/btn_02"));
  game.checkStore();
}

TEST(Errands, ShowTheirPayOnceWhenItIsAskedForAgain) {
  OnErrands game;
  tapAndSendTwice(game, "item_001/btn_02", endpoints::RequestResult);
  EXPECT_THAT(game.asked(endpoints::RequestResult), SizeIs(2));
  game.tap("btn_next");
  game.tap("btn_dialog_c");
  EXPECT_EQ(game.text("right"), "12 11 1 0");
  // 121 is also what a single collection left in an earlier test, so the second request has paid
  // nothing more.
  EXPECT_EQ(gdUserData::Item().GetItem(11)->num, 121u);
  game.checkStore();
}

TEST(Errands, PayOnceWhenTheReplyIsLost) {
  OnErrands game;
  // The server handles the request but its answer gets lost, so the game learns of the outcome
  // after the restart.
  game.failNext(endpoints::RequestResult, {.reply = GameServer::Fault::Drop});
  game.tap("item_001/btn_02");
  game.answer();  // the connection has failed
  game.restartLoggedIn(View::UIRequestView);
  EXPECT_EQ(game.text("right"), "12 11 1 0");
  EXPECT_EQ(gdUserData::Item().GetItem(11)->num, 121u);
  game.open(View::UIGiftBoxView);
  EXPECT_EQ(game.text("stock"), "18 / 200");
}
