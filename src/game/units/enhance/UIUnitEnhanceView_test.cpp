/*
 * Feeds companions on the enhancement screen and checks that the preview, the show, the result
 * window and the stored values agree. Feeding sets up a server with a fixed degree of success, a
 * stock of items and some money, then opens the screen for companion 1. From there a test adds
 * items by row, calls begin to confirm, and untilCounted to wait for the end of the count. Further
 * tests cover the limits, a late or refused reply, the choice of a companion, and PlayPowerup by
 * itself.
 */
#include "game/units/enhance/UIUnitEnhanceView.h"

#include <gmock/gmock.h>

#include "app/device/UUID.h"
#include "data/gdItem.h"
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "entities/LevelProgress.h"
#include "game/powerup/Powerup.h"
#include "protocol/Unit.h"
#include "rules/Growth.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/Playing.h"
#include "ui/common/cmnNetworkIndicator.h"
#include "ui/widgets/UICommonButton.h"

using testing::IsEmpty;

namespace {

using Stock = std::vector<std::pair<std::uint32_t, std::uint32_t>>;

// A new player with these items before companion 1, on a server whose luck is always the same.
struct Feeding : Playing {
  // The doubled braces are escapes for formatText and arrive as single ones. The stock and the
  // money are set before the restart, so the login already brings them. Target is written by hand
  // because the screen is opened here without UIUnitEnhanceView::Open, and it has to be set before
  // the screen awakens.
  explicit Feeding(const Stock& stock, int degree = 1, int percent = 100, std::uint32_t dovin = 1'000'000)
      : Playing(formatText(R"({{"growth": [{{"success_degree": {0}, "percent": {1}}}]}})", degree, percent)) {
    server().change(server().addPlayer(UUID::Identifier(), "ナギ"), [&](server::Call& call) {
      Pauper(call);
      call.player.u_status.dovin = dovin;
      for (const auto& [id, num] : stock) give(call, {RewardKind::eItem, id, num});
    });
    restartLoggedIn();
    UIUnitEnhanceView::Target = 1;
    open(View::UIUnitEnhanceView);
  }

  static const gdUnit& unit() { return *gdUserData::Unit().GetUnit(1); }
  // Ends in a slash so that a child's name can be appended: row(2) is "item_grid/icon_002/".
  static std::string row(int index) { return formatText("item_grid/icon_{0:D3}/", index); }
  void add(int index, int times = 1) {
    while (times-- > 0) tap(row(index) + "btn_right");
  }
  float gauge(std::string_view path) { return find(path)->get<Slider>()->value(); }
  void touch() { press({100, 100}); }

  // Returns as soon as the show is on screen; the materials, the flash and the count are still to
  // come.
  void begin() {
    tap("btn_decide");
    tap("btn_dialog_r");
    until([&] { return shows("ui_kyouka"); });
  }
  void untilCounted() {
    until([&] { return shows("ui_stronger/next"); }, 1500);
  }
};

TEST(UnitPowerup, BringsWhatThePreviewShows) {
  Feeding game({{101, 5}, {102, 1}, {103, 2}, {11, 4}});
  // Three of the four kinds are growth items and take rows 0 to 2, so item 11 would have been row
  // 3.
  EXPECT_FALSE(game.find("item_grid/icon_003")) << "only growth items are listed";
  EXPECT_FALSE(game.isOn("btn_decide"));
  // Three of item 101 and both of item 103 make five pieces at 300 each, hence the cost of 1,500.
  // With both of item 103 used, its row can take no more.
  game.add(0, 3);
  game.add(2, 2);
  EXPECT_FALSE(game.isOn(game.row(2) + "btn_right"));
  EXPECT_EQ(game.text("item/exp/value"), "+6720");
  EXPECT_EQ(game.text("level/after/value"), "12");
  EXPECT_EQ(game.text("cost/value"), "1,500");
  game.look("powerup/1_chosen");
  // The texts and the gauge of the preview are kept here, to be compared with the show and the
  // result window further down.
  const std::string hpAndAura = game.text("tab_base_status");
  game.tap("btn_qelkeitou");
  game.look("powerup/1_chosen_six_values");
  const std::string six = game.text("tab_effect_status");
  const float gauge = game.gauge("exp_gage_y");

  game.tap("btn_decide");
  game.look("powerup/2_confirmation");
  EXPECT_EQ(game.text("item_scrollview/grid"), "× 3 × 2");
  // Backing out of the confirmation must send nothing and keep the chosen amounts, since begin
  // goes on with them.
  game.back();
  EXPECT_THAT(game.asked(endpoints::UnitGrowth), IsEmpty());

  game.begin();
  game.frames(32);
  game.save("build/tour/powerup/3_materials.png");
  EXPECT_FALSE(game.shows("btn_decide"));
  game.back();
  game.until([&] { return game.shows("white_out"); });
  game.frames(5);
  game.save("build/tour/powerup/4_flash.png");
  // Catches the count halfway, at the third of the eleven levels gained.
  game.until([&] { return game.shows("no_black") && game.text("no_black") == "3"; });
  game.frames(4);
  game.save("build/tour/powerup/5_counting.png");
  game.untilCounted();
  game.look("powerup/5_success");
  EXPECT_TRUE(game.shows("ui_stronger/success"));
  // The level reached and the levels gained: from 1 to 12 is 11.
  EXPECT_EQ(game.text("win_waku/no_red") + " +" + game.text("win_waku/no_black"), "12 +11");
  EXPECT_EQ(game.gauge("level_up_gage/gage"), gauge);

  game.touch();
  game.look("powerup/6_result");
  EXPECT_EQ(game.text("explain/value_01") + " " + game.text("explain/value_02"), "1 12");
  EXPECT_EQ(game.text("DialogHolder/…/tab_base_status"), hpAndAura);
  game.tap("DialogHolder/…/btn_qelkeitou");
  EXPECT_EQ(game.text("DialogHolder/…/tab_effect_status"), six);
  game.tap("btn00");
  game.look("powerup/7_grown");
  EXPECT_EQ(game.view(), View::UIUnitEnhanceView);
  EXPECT_EQ(game.text("level/before/value"), "12");
  // Five less the three that were fed. Item 103 is used up, so the list shrinks to two rows and
  // icon_002 goes.
  EXPECT_EQ(game.text(game.row(0) + "total_value"), "2");
  EXPECT_FALSE(game.shows("item_grid/icon_002")) << "none of these are left";
  // 1,000,000 less the cost of 1,500.
  EXPECT_EQ(gdUserData::General().Dovin(), 998'500u);
  game.checkStore();
}

TEST(UnitPowerup, EndsWhereTheStoreDoesHoweverLuckyOrHasty) {
  const struct {
    int degree, percent;
    std::string mark;
    bool skips;
  } cases[] = {{2, 150, "big_success", true}, {3, 200, "super_success", false}};
  // The first case taps again during the count, which must end it at once; the second lets it run
  // out. Both have to arrive at the same values as the store.
  for (const auto& [degree, percent, mark, skips] : cases) {
    SCOPED_TRACE(mark);
    Feeding game({{104, 1}}, degree, percent);
    game.add(0);
    game.begin();
    game.touch();
    EXPECT_TRUE(game.shows("ui_stronger")) << "a tap skips the materials and the flash";
    game.until([&] { return game.shows("no_black") && game.text("no_black") == "1"; });
    EXPECT_EQ(game.gauge("level_up_gage/gage"), 1) << "a level is seen to be full";
    if (skips) game.touch();
    EXPECT_EQ(game.shows("ui_stronger/next"), skips);
    game.untilCounted();
    game.look("powerup/5_" + mark);

    const gdUnit& unit = game.unit();
    // Item 104 is worth 7,200 at 100 percent, so 150 percent makes 10,800 and 200 percent 14,400.
    EXPECT_EQ(unit.exp, 72u * percent);
    EXPECT_TRUE(game.shows(mark));
    EXPECT_FALSE(game.shows("ui_stronger/success"));
    EXPECT_EQ(game.text("no_red"), std::to_string(unit.lv));
    EXPECT_EQ(game.gauge("level_up_gage/gage"), levelProgress(unit.Master()->lv_type, unit.lv, unit.exp));
  }
}

TEST(UnitPowerup, TakesNoMoreThanLeadsToTheCap) {
  Feeding game({{101, 1}, {104, 150}});
  // Far more is in stock than the cap allows, so the long tap has to stop by itself. At the cap
  // the other row is closed too.
  game.longTap(game.row(1) + "btn_right", 8);
  const std::string cap = std::to_string(game.unit().lv_max);
  EXPECT_EQ(game.text("level/after/value"), cap);
  EXPECT_FALSE(game.isOn(game.row(0) + "btn_right"));
  // Taking one back must fall below the cap, which shows that the last item was needed and none
  // was wasted.
  game.tap(game.row(1) + "btn_left");
  EXPECT_NE(game.text("level/after/value"), cap);
  game.add(1);

  game.begin();
  game.untilCounted();
  EXPECT_EQ(game.gauge("level_up_gage/gage"), 1);
  game.touch();
  game.back();
  // The list has been rebuilt with nothing chosen, and a companion at the cap has a full gauge and
  // can't be given more.
  EXPECT_EQ(game.text("item/exp/value"), "+0");
  EXPECT_EQ(game.gauge("exp_gage"), 1);
  EXPECT_FALSE(game.isOn(game.row(0) + "btn_right"));
}

TEST(UnitPowerup, StopsWhereTheCurveEnds) {
  Feeding game({{104, 9}});
  // The cap is lifted beyond the level table, so that the end of the table is what stops the
  // growth.
  game.change([](server::Call& call) { call.player.u_unit.front().lv_max = 999; });
  const auto& tables = *gdTable::Instance();
  // Climbs until the next level has no row, which leaves the highest level of this curve in last.
  int last = 1;
  while (rules::levelRow(tables, game.unit().Master()->lv_type, last + 1)) ++last;
  game.change([&](server::Call& call) {
    // Leaves the companion, who starts without exp, one point short of the last level: if that
    // level needs 50,000, it gets 49,999. A single item then overshoots the end.
    rules::addExp(tables, call.player.u_unit.front(),
                  rules::levelRow(tables, game.unit().Master()->lv_type, last)->total_exp - 1);
  });
  // The panel keeps the copy it took at Init, so the screen is left and entered again before the
  // new exp can count.
  game.open(View::UIGiftBoxView);
  game.answer();
  game.back();
  game.add(0);
  EXPECT_EQ(game.text("level/after/value"), std::to_string(last));
  EXPECT_EQ(game.gauge("exp_gage_y"), 1);
  EXPECT_FALSE(game.isOn(game.row(0) + "btn_right"));
  game.begin();
  game.untilCounted();
  EXPECT_EQ(game.text("no_red"), std::to_string(last));
  EXPECT_EQ(game.gauge("level_up_gage/gage"), 1);
}

TEST(UnitPowerup, HasToBePaid) {
  // 600 pays for two pieces at 300; the third makes it 900 and turns the button off.
  Feeding game({{101, 5}}, 1, 100, 600);
  game.add(0, 2);
  EXPECT_TRUE(game.isOn("btn_decide"));
  game.add(0);
  game.look("powerup/too_dear");
  EXPECT_FALSE(game.isOn("btn_decide"));
  EXPECT_TRUE(game.shows("btn_decide/error"));
}

TEST(UnitPowerup, StaysWhiteUntilTheReplyHasCome) {
  Feeding game({{101, 5}});
  game.add(0);
  // The reply is held back until drop, far longer than the show needs to reach the flash, so the
  // white screen has to wait for it.
  Token slow = game.hold(endpoints::UnitGrowth);
  game.begin();
  game.frames(300);
  EXPECT_TRUE(game.shows("white_out"));
  slow.drop();
  game.untilCounted();
}

TEST(UnitPowerup, OnceAgreedToIsNotLostToTheBackKey) {
  Feeding game({{101, 5}});
  game.add(0);
  game.tap("btn_decide");
  // The back key has to follow the confirmation at once, before the screen has come to rest. The
  // growth must go through all the same.
  game.settles = false;
  game.tap("btn_dialog_r");
  game.back();
  game.untilCounted();
  EXPECT_GT(game.unit().exp, 0u);
}

TEST(UnitPowerup, BringsTheScreenBackAfterARefusal) {
  Feeding game({{101, 5}});
  game.add(0, 2);
  game.failNext(endpoints::UnitGrowth, {.status = eStatusCodeTable::SC_ExceedItemLimit});
  game.begin();
  game.settle();
  // Closes the message about the refusal. After it no result window may open, and stock, exp and
  // money must be as they were.
  game.answer();
  EXPECT_FALSE(game.find("ui_kyouka"));
  EXPECT_EQ(game.dialog(), "");
  EXPECT_TRUE(game.reaches(game.row(0) + "btn_right"));
  EXPECT_EQ(game.text(game.row(0) + "total_value"), "5");
  EXPECT_EQ(game.unit().exp, 0u);
  EXPECT_EQ(gdUserData::General().Dovin(), 1'000'000u);
  game.checkStore();
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST(UnitPowerup, AsksForACompanionAndKeepsIt) {
  Playing game(Veteran, View::UIUnitTopView);
  // Opened with no Target, so the panel is empty and even the items in stock can't be added.
  game.open(View::UIUnitEnhanceView);
  game.look("powerup/0_empty");
  EXPECT_FALSE(game.find("icon_000/btn_right")->get<UICommonButton>()->isEnabled());
  game.tap("item/bg_1");
  game.tap("unit_000");
  ASSERT_EQ(game.view(), View::UIUnitEnhanceView);
  EXPECT_FALSE(game.find("item/hint")->isActive());
  const std::string chosen = game.text("item");

  // Going to the list and back without a choice must not lose the companion.
  game.tap("item/bg_1");
  game.back();
  EXPECT_EQ(game.text("item"), chosen);
  // The list was visited on the way but is skipped here, because OnStart has taken it out of the
  // history.
  game.back();
  EXPECT_EQ(game.view(), View::UIUnitTopView);
}

TEST(UnitPowerup, TellsOfACompanionWhoHasLeftMeanwhile) {
  Feeding game({{101, 5}});
  // The companion leaves while another screen is open. The panel still accepts items afterwards;
  // only the decide button finds out, and nothing is sent.
  game.open(View::UIItemListView);
  game.change([](server::Call& call) {
    call.player.u_request.push_back({1, 1, call.now + TimeSpan::minutes(60)});
  });
  game.back();
  game.add(0);
  game.tap("btn_decide");
  game.answer(Dialog::UNIT_ENHANCE_ERROR_IRAI);
  EXPECT_THAT(game.asked(endpoints::UnitGrowth), IsEmpty());
}

TEST(PowerupShow, HasTenPlacesAndLeavesTheIndicatorAlone) {
  Feeding game({});
  game.look("powerup/0_no_items");
  // The request fails on purpose after 40 frames, which leaves time for the picture at frame 10.
  // As nothing grows, there is no need for an after or a voice.
  Powerup powerup{.before = {"unit", [](auto) {}},
                  .request = []() -> Task<std::optional<int>> {
                    co_await frames(40);
                    co_return std::nullopt;
                  },
                  .level = [] { return PowerupLevel{}; }};
  TaskScope scope;
  // Captures by reference, so the second run sees the materials added after the first.
  const auto play = [&]() -> Task<> { co_await PlayPowerup(powerup); };
  EXPECT_TRUE(scope.run(play).finished()) << "nothing to send";

  // One more than there are places: the tenth must be filled, and the eleventh must do no harm.
  powerup.materials.assign(11, gdTable::Instance()->Item.Item(101)->icon);
  // Held by the test throughout, so the indicator must still be there while the show plays.
  const Token busy = cmnNetworkIndicator::Display();
  const Running show = scope.run(play);
  game.frames(10);
  game.save("build/tour/powerup/3_ten_materials.png");
  EXPECT_TRUE(game.shows("unit/10"));
  EXPECT_TRUE(game.shows("connecting(Clone)"));
  game.until([&] { return show.finished(); });
  EXPECT_TRUE(game.shows("btn_decide"));
}

}  // namespace
