/*
 * Plays the achievements screen against the test server, from the tap to the gift in the box. The
 * cases cover the order and counts of the tabs, rewards won in a real mission, refusals, and
 * requests that are lost or sent twice. Rows are found by their object names, which follow their
 * place in the list.
 */
#include <gmock/gmock.h>

#include "data/gdAchievement.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "protocol/Mission.h"
#include "server/Rewards.h"
#include "server/achievements/AchievementAnswers.h"
#include "server/items/GiftBoxAnswers.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/LostReply.h"
#include "ui/list/UIListBase.h"

using namespace testing;

namespace {

// Right for indices 0 to 9 alone, as the names have three digits: 4 gives achievement_list_004.
std::string achievementRow(int index) { return "achievement_list_00" + std::to_string(index); }

}  // namespace

TEST(Achievements, AreShownAndCountedByTab) {
  Playing game(Veteran, View::UIAchievementView);
  game.look("achievements/daily");
  EXPECT_EQ(game.text(achievementRow(0)), "5 きょうの実績を、5つはたす 1 / 5 うけとる");
  // The home screen's count and the one worked out here from the rows must agree.
  EXPECT_EQ(game.text("stock/label_num_00"), std::to_string(gdUserData::Home().AchievementCount));
  EXPECT_THAT(game.text("am"), StartsWith("1 / 7"));
  // This row isn't ready, so tapping its body must send nothing.
  game.tap(achievementRow(1) + "/…/menu_btn");
  EXPECT_THAT(game.asked(endpoints::AchievementGet), IsEmpty());
  game.tap("btn03_m_toggle");
  game.look("achievements/event");
  EXPECT_FALSE(game.find("empty")->isActiveInTree());

  game.tap("btn02_m_toggle");
  game.look("achievements/main");
  const auto list = game.find(achievementRow(0))->getInParents<UIListBase>();
  // Far past the end, so that the list stops at its last row.
  list->SetScrollPosition(1e6);
  game.frames(3);
  game.look("achievements/main_received");
  // Needs a list of 11 to 100 rows, whose last index has two digits.
  const std::string last = "achievement_list_0" + std::to_string(list->ListMax - 1);
  EXPECT_EQ(game.text(last), "10 なかまを10人あつめる 10 / 10 うけとりずみ");

  list->SetScrollPosition(20);
  game.frames(3);
  // Read back from the list instead of taking 20 for granted, then compared after the reward has
  // refreshed the rows.
  const float scrolled = list->ScrollPosition();
  game.tap(achievementRow(0) + "/…/menu_btn");
  game.look("achievements/received");
  game.answer(Dialog::ACHIEVEMENT_GET_SUCCESS);
  EXPECT_FLOAT_EQ(list->ScrollPosition(), scrolled);
  // The same tab again: this time the list goes back to the top.
  game.tap("btn02_m_toggle");
  EXPECT_FLOAT_EQ(list->ScrollPosition(), 0);
}

TEST(Achievements, WithoutAGroupComeLastEvenWithTheIdOfAGroup) {
  Playing game(Veteran, View::UIAchievementView);
  gdUserDataAchievement& store = gdUserData::Achievement();
  // Group 9 isn't in the store, so the achievement must move behind all groups, to index 6 of the
  // 7 rows.
  store.Daily.find(1)->achievement_daily_grp_id = 9;
  store.LimitGrp.clear();
  store.Limit.clear();
  game.tap("btn03_m_toggle");
  game.look("achievements/no_event");
  EXPECT_TRUE(game.find("empty")->isActiveInTree());
  game.tap("btn01_m_toggle");
  EXPECT_FALSE(game.find("empty")->isActiveInTree());
  game.drag(achievementRow(4) + "/…/menu_btn", {0, 200});
  EXPECT_THAT(game.text(achievementRow(6)), HasSubstr("ミッションを1回クリアする"));
}

TEST(Achievements, RewardAWonMissionAndBeginAnewTheNextDay) {
  Fighting game(Veteran);
  game.start(10011);
  game.setAuto(true);
  game.untilLeft();
  // Leaving the battle isn't enough: the server counts the mission with its result, so the restart
  // has to wait for that request.
  game.until([&] { return !game.asked(endpoints::MissionResult).empty(); });
  game.frames(2);
  game.restartLoggedIn(View::UIAchievementView);
  game.settles = true;
  game.settle();
  game.tap(achievementRow(1) + "/…/btn_list_00");
  game.answer({Dialog::ACHIEVEMENT_GET_SUCCESS, {"ダイヤ", 1}});
  EXPECT_THAT(game.text(achievementRow(1)), EndsWith("1 / 1 うけとりずみ"));

  // Taken after the reward was collected, because that only puts a gift in the box; the diamond
  // comes when the gift is opened.
  const auto diamonds = gdUserData::General().FreeDia();
  game.open(View::UIGiftBoxView);
  game.tap("gift_box_list_000/…/btn_list_00");
  game.answer(Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE);
  EXPECT_EQ(gdUserData::General().FreeDia(), diamonds + 1);

  game.pass(TimeSpan::days(1));
  game.restartLoggedIn(View::UIAchievementView);
  EXPECT_THAT(game.text(achievementRow(1)), EndsWith("0 / 1 うけとる"));
  // The daily progress is back at 0, but the lasting achievement keeps the mission: 12 before, 13
  // now.
  EXPECT_EQ(gdUserData::Achievement().Main.find(11)->progress, 12u + 1);
}

TEST(Achievements, TellWhyARewardIsRefusedAndPayOnceWhenTheReplyIsLost) {
  Playing game(Veteran, View::UIAchievementView);
  const std::string button = achievementRow(5) + "/…/btn_list_00";
  // Empties the box first, so count is exactly what it holds afterwards.
  const auto fillBox = [&](std::size_t count) {
    game.change([=](server::Call& call) {
      call.own<server::GiftBox>().u_box.clear();
      for (std::size_t i = 0; i < count; ++i) post(call, {RewardKind::eDovin, 0, 1}, "どうぞ。");
    });
  };
  game.drag(achievementRow(4) + "/…/menu_btn", {0, 200});
  fillBox(200);
  game.tap(button);
  game.look("achievements/box_full");
  game.answer(Dialog::ACHIEVEMENT_GIFTBOX_FULL);
  fillBox(0);
  game.failNext(endpoints::AchievementGet, {.status = 409});
  game.tap(button);
  game.look("achievements/refused");
  game.answer(Dialog::ACHIEVEMENT_API409ERROR);
  // One request on opening and one after the conflict; the full box brought none.
  EXPECT_EQ(game.asked(endpoints::AchievementList).size(), 2u);

  // The server pays but its reply is dropped. After the restart the row is received, and the box,
  // emptied above, holds exactly one gift.
  game.failNext(endpoints::AchievementGet, {.reply = GameServer::Fault::Drop});
  game.tap(button);
  game.answer();  // the connection has failed
  game.restartLoggedIn(View::UIAchievementView);
  EXPECT_THAT(game.text(achievementRow(5)), EndsWith("うけとりずみ"));
  game.open(View::UIGiftBoxView);
  EXPECT_EQ(game.text("stock"), "1 / 200");
}

TEST(Achievements, AreToldAsReceivedWhenTheyAreAskedForAgain) {
  Playing game(Veteran, View::UIAchievementView);
  const auto gifts = gdUserData::Home().BoxCount;
  game.tap("btn02_m_toggle");
  // The second request must be answered like the first, with the same dialog, and add no second
  // gift.
  tapAndSendTwice(game, achievementRow(0) + "/…/btn_list_00", endpoints::AchievementGet);
  game.answer({Dialog::ACHIEVEMENT_GET_SUCCESS, {"ダイヤ", 10}});
  EXPECT_THAT(game.asked(endpoints::AchievementGet), SizeIs(2));
  EXPECT_EQ(gdUserData::Home().BoxCount, gifts + 1);
}
