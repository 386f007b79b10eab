/*
 * Checks the buying of growth at two levels. The GrowthPlan tests work on plans directly and
 * compare their prices, caps and totals with the server's; the AvatarGrowth tests tap through the
 * window and read its labels. Both start from a newcomer's first avatar, whose points and grades
 * explain the numbers expected here.
 */
#include <gmock/gmock.h>

#include "data/gdUserDataAvatar.h"
#include "game/Screens.h"
#include "game/avatars/growth/GrowthPlan.h"
#include "protocol/Avatar.h"
#include "server/Call.h"
#include "tests/tools/Playing.h"

namespace {

struct Growing : Playing {
  Growing() : Playing(Newcomer, View::UIAvatarView) { openWindow(); }
  // Also used to open the window a second time. The button of the Qel tab has to be within reach
  // before the test goes on.
  void openWindow() {
    tap("avatar_left/btn_powerup"), until([this] { return reaches("btn_qelkeitou"); }), settle();
  }
  // Looked up at each call, so it shows the avatar as the last answer has left it.
  const gdAvatar& avatar() const { return *gdUserData::Avatar().GetAvatar(1); }
};

}  // namespace

TEST(GrowthPlan, PricesEachStepByItsValueAndGradeAndStopsAtTheCaps) {
  Playing game(Newcomer);
  gdAvatar avatar = *gdUserData::Avatar().GetAvatar(1);
  // From 19 the steps to 20 and 21 cost 1 and 2, which uses up the 3 points. The next raise is
  // refused for want of points, and lowering gives back the 2.
  avatar.inc_basic_status.Power = 19, avatar.pt_basic = 3;
  GrowthPlan stats(GrowthPlan::Stats, avatar);
  EXPECT_TRUE(stats.raise(0) && stats.raise(0)) << "the twentieth step costs 1, and the next the last 2";
  EXPECT_FALSE(stats.raise(1));
  EXPECT_TRUE(stats.lower(0));
  EXPECT_EQ(stats.pointsLeft(), 2);
  EXPECT_FALSE(stats.lower(1));

  avatar.pt_basic = avatar.pt_qel = 1'000;
  // One step below the caps of 999 and 99, with plenty of points, so that the second refusal can
  // come only from the cap.
  avatar.inc_basic_status.Mental = 998, avatar.inc_qel_status_lv.Enhance = 98;
  stats = GrowthPlan(GrowthPlan::Stats, avatar);
  GrowthPlan qel(GrowthPlan::Qel, avatar);
  EXPECT_TRUE(stats.raise(5) && qel.raise(0));
  EXPECT_FALSE(stats.raise(5) || qel.raise(0));
  EXPECT_LT(qel.nextPrice(2), qel.nextPrice(3)) << "it is good at wind, and bad at earth";
  EXPECT_FALSE(qel.raise(5)) << "its star can't grow";
}

TEST(AvatarGrowth, OnlyTheShownTabHoldsAPlanAndHoldingRepeats) {
  Growing game;
  EXPECT_FALSE(game.reaches("tab_status/status00/btn_minus"));
  // Held long enough to spend all 20 points at 1 each. The repeating stops by itself there, and
  // the plus buttons of the other rows vanish with the last point.
  game.longTap("tab_status/status01/btn_plus", 3);
  EXPECT_EQ(game.text("status01/input_on"), "20");
  EXPECT_EQ(game.text("Label_rest_num"), "0");
  EXPECT_FALSE(game.reaches("tab_status/status00/btn_plus"));
  game.tap("status01/btn_minus");
  game.frames(30);
  game.look("avatars/growth_stats");

  game.tap("btn_qelkeitou");
  for (const char* row : {"status02", "status02", "status04"}) game.tap(row + std::string("/btn_plus"));
  game.look("avatars/growth_qel");
  EXPECT_FALSE(game.reaches("status05/btn_plus"));
  game.tap("tab/btn_status");
  // All 20 are back: the visit to the other tab has dropped the stats plan.
  EXPECT_EQ(game.text("Label_rest_num"), "20");

  game.tap("status00/btn_plus");
  game.tap("btn_reset");
  EXPECT_EQ(game.text("Label_rest_num"), "20");
  game.tap("btn_qelkeitou");
  game.tap("status00/btn_plus");
  game.back();
  game.openWindow();
  // Leaving the window drops a plan as well, so the step from before is not missing from the 10.
  EXPECT_EQ(game.text("tab_qel/…/Label_rest_num"), "10");
}

TEST(GrowthPlan, EachRowRaisesItsOwnValue) {
  Playing game(Newcomer);
  game.change([](server::Call& call) {
    auto& avatar = call.player.u_avatar[0];
    avatar.pt_basic = avatar.pt_qel = 200;
  });
  for (const auto kind : {GrowthPlan::Stats, GrowthPlan::Qel}) {
    GrowthPlan plan(kind, *gdUserData::Avatar().GetAvatar(1));
    for (int row = 0; row < GrowthPlan::RowCount; ++row)
      for (int step = 0; step <= row; ++step) plan.raise(row);
    // The lambda has a name because its coroutine reads the captures out of it, so it must live
    // until the task is finished.
    const auto send = [&]() -> Task<> { EXPECT_TRUE(co_await plan.commit()); };
    const Running sending = Tasks::get().run(send());
    game.until([&] { return sending.finished(); });

    // Built from the avatar after the answer. Its start values must be what the old plan had
    // promised, and equal points mean that both sides reckon the same prices.
    const GrowthPlan next(kind, *gdUserData::Avatar().GetAvatar(1));
    for (int row = 0; row < GrowthPlan::RowCount; ++row) EXPECT_EQ(next[row].start, plan[row].value()) << row;
    EXPECT_EQ(next.pointsLeft(), plan.pointsLeft()) << "the server has asked another price";
  }
}

TEST(AvatarGrowth, APlanOutlastsARefusalAndIsPaidOnce) {
  Growing game;
  game.tap("btn_qelkeitou");
  for (const char* row : {"status02", "status02", "status03"}) game.tap(row + std::string("/btn_plus"));
  const std::string left = game.text("Label_rest_num");
  game.failNext(endpoints::AvatarQellvgrowth, {.status = 451});
  game.tap("tab_qel/btn_ok");
  game.answer();
  // The refused plan is still there, with its steps paid for in the display, and can be sent again
  // without planning anew.
  EXPECT_EQ(game.text("Label_rest_num"), left);

  game.settles = false;
  game.tap("tab_qel/btn_ok");
  game.frames(1);
  // The check inside runs each time the condition is asked, so it covers the whole way out of the
  // window: a second tap on OK must not reach the button.
  game.until([&] {
    EXPECT_FALSE(game.reaches("tab_qel/btn_ok")) << "until the window has gone, too";
    return !game.shows("tab_qel/btn_ok");
  });
  game.settle();
  // The refused request and the accepted one, and no third.
  EXPECT_EQ(game.asked(endpoints::AvatarQellvgrowth).size(), 2u);
  // Row 2 was tapped twice and row 3 once, so Emit has 2 and Conjure 1.
  EXPECT_EQ(game.avatar().inc_qel_status_lv, (QelStatus{.Emit = 2, .Conjure = 1}));
  EXPECT_EQ(std::to_string(game.avatar().pt_qel), left);
  game.checkStore();
}
