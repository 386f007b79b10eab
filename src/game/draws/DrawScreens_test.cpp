/*
 * Plays the screens of the prize draws as a player would, from the top view through the purchase
 * dialog and the animation to the result, and compares what is shown with the store and with the
 * requests that the server received. Drawing adds the steps that the tests share, and watch()
 * carries a draw through to its result. Helpers that meet the animation turn settles off, so a
 * test that goes on with ordinary taps afterwards needs it on again. The last tests run the
 * animation by itself, with chosen variants and companions.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/device/gsURLScheme.h"
#include "data/gdUserDataUnit.h"
#include "engine/puppet/Puppet.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Camera.h"
#include "game/Screens.h"
#include "game/download/Host_test.h"
#include "game/draws/DrawRules.h"
#include "game/draws/UIZinduAnimation.h"
#include "net/bsNetClient.h"
#include "protocol/Zinda.h"
#include "server/Rewards.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/Playing.h"
#include "ui/view/UICameraHolder.h"
#include "ui/view/bsFadeManager.h"
#include "ui/view/cmnUIManager.h"

namespace {

using namespace testing;

const std::string tenOfAll = "zindu_2/zindu_btn_b/zindu_btn00", oneOfAll = "zindu_2/zindu_btn_b/zindu_btn01";

struct Drawing : Playing {
  explicit Drawing(const Prepare& player = Newcomer, Packed::Bundles bundles = Packed::Bundles::All)
      : Playing(player, View::UIZinduTop, bundles) {}

  void leaf(int pages = 1) {
    // The wait is part of the loop's step, so twenty frames also pass after the last tap, before
    // the caller looks at the page.
    for (; pages > 0; --pages, frames(20)) tap("btn_arrow_r");
  }
  void buy(const std::string& button) {
    tap(button);
    tap("btn_dialog_r_buy");
  }

  std::string companionsOnServer() {
    std::string all;
    server().change(playerId(), [&](server::Call& call) { all = toJson(call.player.u_unit); });
    return all;
  }

  ::Ref<Puppet> root() const {
    // The tests take a null root as the sign that no animation is on the stage, so callers have to
    // check it before they use it.
    const auto place = UICameraHolder::Camera_ssp()->find(UIZinduAnimation::PATH_VIEW);
    return place->getInChildren<Puppet>(false);
  }
  bool plays(const std::string& clip) const { return root() && root()->clip() == root()->clipNumber(clip); }
  void touch() { press({20, 360}); }

  // Taps whenever that helps, up to the result. Who was revealed.
  std::vector<std::string> watch() {
    settles = false;
    std::vector<std::string> names;
    for (int frame = 0; view() != View::UIZinduResult; ++frame, frames(3)) {
      if (frame > 3000) fail("the draw doesn't end");
      // The press below ends a reveal before the next look three frames later, so each companion
      // is noted once. Two looks at one reveal would give eleven names for ten companions.
      if (plays("result_2_1")) names.push_back(text("View/lumoskry"));
      if (root() || reaches("btn_next")) press({480, 30});
    }
    settles = true;
    settle();
    return names;
  }

  // The animation by itself, over a covered screen.
  Running animate(std::array<std::uint8_t, 4> variants, std::vector<std::uint16_t> units) {
    settles = false;
    bsFadeManager::Instance()->Immediately(false);
    // The four variants follow a leading 0 and pick, in this order, the clips of start, aura, main
    // and rare: {2, 2, 2, 4} plays start_2, aura_2, main_2 and rare_4.
    const gdZindaDirection direction{{0, variants[0], variants[1], variants[2], variants[3]}};
    return UIBase::ViewHolder()->Current()->run(UIZinduAnimation::StartAnim(direction, units));
  }
};

TEST(PrizeDraws, ANewPlayerDrawsTenAndMeetsThem) {
  Drawing game(Newcomer, Packed::Bundles::OfTheTwoDownloads);
  std::set<std::uint16_t> known;
  for (const gdUnit& unit : gdUserData::Unit().Character) known.insert(unit.unit_id);
  game.look("draws/top");
  game.tap(tenOfAll);
  game.look("draws/buy");
  EXPECT_EQ(game.text("buy_by_dia_value_03"), "50");
  EXPECT_EQ(game.text("buy_by_dia_value_04"), "0");
  TestHost host(game);
  game.tap("btn_dialog_r_buy");
  game.until([&] { return bool(game.root()); });
  // What the drawn companions need is fetched before the puppet appears. Reading the count starts
  // it again, so the check after watch() covers the animation alone.
  EXPECT_GT(host.fetched(), 0u);
  const auto revealed = game.watch();
  EXPECT_EQ(host.fetched(), 0u) << "no gauge comes between the draw and what it awakens";
  game.look("draws/result");

  const auto drawn = gdUserData::Zinda().UnitList;
  ASSERT_EQ(drawn.size(), 10u);
  ASSERT_EQ(revealed.size(), 10u);
  ASSERT_THAT(gdUserData::Unit().AwakeList, Not(IsEmpty())) << "this chance was to bring a copy";
  for (int place = 0; place < 10; ++place) {
    EXPECT_EQ(revealed[place], gdTable::Instance()->Unit.Item(drawn[place])->name1);
    const auto icon = game.find(formatText("unit_{0:D3}", place));
    // insert() tells whether the id was unknown. A companion drawn twice in these ten is new at
    // its first place and awakened at the second.
    const bool isNew = known.insert(drawn[place]).second;
    EXPECT_EQ(icon->find("ic_new")->isActiveInTree(), isNew) << place;
    EXPECT_EQ(icon->find("ic_awake")->isActiveInTree(), !isNew) << place;
  }
  EXPECT_EQ(game.text("own_data/label_num"), "0");
  game.checkStore();

  game.tap("unit_009");
  EXPECT_EQ(game.view(), View::UIUnitStatusView);
  game.back();
  game.tap("btn_return");
  EXPECT_EQ(game.text(tenOfAll + "/next_count/label_num"), "2");
  game.tap(oneOfAll);
  // Nothing is left and one companion costs 5, so the dialog shows -5. The purchase then ends on
  // the device with the shortage dialog, and the only request remains that of the ten.
  EXPECT_THAT(game.text("buy_by_dia_value_04"), EndsWith("-5"));
  game.tap("btn_dialog_r_buy");
  game.answer(Dialog::DIA_SHORTAGE);
  EXPECT_THAT(game.asked(endpoints::ZindaResult), SizeIs(1));
}

TEST(PrizeDraws, WhoHasAwakenedIsNotNewAfterAGiftIsReceived) {
  Drawing game(Veteran);
  game.buy(tenOfAll);
  game.watch();
  EXPECT_TRUE(game.shows("unit_000/ic_awake"));
  game.open(View::UIGiftBoxView);
  game.tap("gift_box_list_000/…/btn_list_00");
  game.answer();
  game.back();
  EXPECT_TRUE(game.shows("unit_000/ic_awake"));
}

TEST(PrizeDraws, EachHasItsPanelAndPages) {
  Drawing game;
  for (const auto& [button, name] :
       {std::pair("zindu_2/zindamenu_btn01", "rates"), {"btn_transaction", "earning"}}) {
    game.tap(button);
    game.frames(20);
    game.look(std::string("draws/") + name);
    game.back();
  }
  game.leaf();
  game.look("draws/weekly");
  game.leaf();
  game.look("draws/steps");
  game.tap("zindu_7/zindamenu_btn00");
  game.frames(20);
  game.look("draws/detail");
  game.back();
  game.leaf();
  game.look("draws/newcomers");
  // Seven days are 168 hours, and a few moments have passed since they began.
  EXPECT_THAT(game.text("zindu_8/event_message"), HasSubstr("167:59:"));
  EXPECT_FALSE(game.reaches("btn_arrow_r"));

  game.tap("btn_etc");
  game.look("draws/tickets");
  game.tap("zindu_9/zindu_btn_b/zindu_btn01");
  game.look("draws/buy_for_ticket");
  // A ticket is exchanged, so the text has to speak of the exchange and not of a purchase.
  EXPECT_THAT(game.dialog(), AllOf(HasSubstr("交換のあと"), Not(HasSubstr("購入"))));
  game.back();
  game.buy("zindu_9/zindu_btn_b/zindu_btn01");
  game.answer(Dialog::TICKET_SHORTAGE);
  EXPECT_THAT(game.asked(endpoints::ZindaResult), IsEmpty());
}

TEST(PrizeDraws, ALinkLeadsToADrawAndItsCompanionsLeadBackToIt) {
  Playing game(Newcomer, View::UIHomeView, Packed::Bundles::OfTheTwoDownloads);
  // The link is stored before the top view opens, which then starts on draw 10 instead of its
  // first page.
  gsURLScheme::Instance()->TransInfo.SetInformation(0, "10", "");
  game.open(View::UIZinduTop);
  game.look("draws/golden");
  game.tap("zindu_10/zindamenu_btn02");
  game.until([&] { return game.reaches("pickup_10/…/battlecheck_btn00"); });
  game.settle();
  game.look("draws/pickup");
  EXPECT_THAT(game.text("pickup_10/tab_unit"), HasSubstr("クロウタ"));
  game.tap("pickup_10/…/btn_block");
  game.look("draws/pickup_block");
  game.tap("btn_arrow_r");
  game.frames(30);
  game.look("draws/pickup_second");
  EXPECT_THAT(game.text("pickup_25/tab_unit"), HasSubstr("ゴロタ")) << "each page has tabs of its own";

  const auto picture = game.find("pickup_25/panel/chara_image");
  game.tap("pickup_25/…/battlecheck_btn00");
  // The battle look hides both the picture and the arrow, so there is no leafing meanwhile. The
  // illustration button has to bring both back.
  EXPECT_FALSE(picture->isActiveInTree() || game.reaches("btn_arrow_r"));
  game.drag("pickup_25/grip", {-600, 0});
  game.tap("pickup_25/…/skill_btn00");
  game.look("draws/pickup_motion");
  game.tap("pickup_25/…/illustcheck_btn00");
  EXPECT_TRUE(picture->isActiveInTree() && picture->get<Picture>()->texture() && game.reaches("btn_arrow_r"));
  game.back();
  game.until([&] { return game.reaches("zindu_10/zindamenu_btn02"); });
}

TEST(PrizeDraws, ALostReplyIsPaidOnceAndASoldOutDrawIsGone) {
  Drawing game;
  // Shortens the wait for the held reply, after which a dialog offers another try.
  bsNetClient::WWW_TIMEOUT_SEC = 1;
  game.leaf(3);
  // One companion costs 1 of the player's 50, so 49, 48 and 47 are left after the three purchases
  // that this draw allows.
  for (int left = 49; left >= 47; --left) {
    Token lost = game.hold(endpoints::ZindaResult);
    game.buy("zindu_8/zindu_btn_a/zindu_btn01");
    game.until([&] { return !game.dialog().empty(); });
    // The server has already drawn and only its reply is held back. The repeated request must get
    // that same draw: a second companion or a second payment would show in the comparisons below.
    const std::string firstTime = game.companionsOnServer();
    lost.drop();
    game.answer();  // tries again
    EXPECT_THAT(game.watch(), SizeIs(1));
    EXPECT_EQ(game.companionsOnServer(), firstTime);
    EXPECT_EQ(game.text("own_data/label_num"), std::to_string(left));
    game.checkStore();
    game.tap("btn_return");
  }
  EXPECT_THAT(game.asked(endpoints::ZindaResult), SizeIs(6));
  EXPECT_FALSE(game.find("zindu_8"));
  EXPECT_TRUE(game.reaches(oneOfAll));
}

TEST(PrizeDraws, ARefusalLeavesTheScreenUsable) {
  using namespace eStatusCodeTable;
  Drawing game;
  for (const int status : {SC_ClosedZinda, SC_ResetZinda}) {
    // These two refusals come from the server and are the only requests counted at the end. The
    // overtime further down is noticed on the device.
    game.failNext(endpoints::ZindaResult, {.status = status});
    game.buy(oneOfAll);
    EXPECT_THAT(game.dialog(), HasSubstr("灯ろう"));
    game.answer();
    EXPECT_EQ(game.view(), View::UIZinduTop);
  }
  EXPECT_EQ(gdUserData::General().FreeDia(), 50u);
  game.leaf(3);
  game.tap("zindu_8/zindu_btn_a/zindu_btn01");
  // The period runs out while the purchase dialog is open, so the time has to be checked at the
  // tap on its button and not just when it opens.
  game.pass(TimeSpan::days(7));
  game.tap("btn_dialog_r_buy");
  game.answer(Dialog::ZINDU_OVERTIME);
  EXPECT_THAT(game.text("zindu_8/event_message"), HasSubstr("--:--:--"));
  EXPECT_THAT(game.asked(endpoints::ZindaResult), SizeIs(2));
}

TEST(PrizeDraws, APanelShowsWhatItsStepSays) {
  Drawing game;
  const auto balloons = [&](const std::string& button) {
    return std::pair(game.find(button + "/btn_message")->isActive(),
                     game.find(button + "/btn_message_big")->isActive());
  };
  EXPECT_EQ(balloons(oneOfAll), std::pair(false, false));
  EXPECT_EQ(balloons(tenOfAll), std::pair(true, false));

  // The player has come to the second step of one draw, and to a step of another that has no price.
  auto& counters = gdUserData::Zinda().UZinda;
  counters.set(gdUZinda{{.zinda_id = 7, .buy_type = gdUZinda::Multi, .buy_cnt = 1, .step = 2}});
  counters.set(gdUZinda{{.zinda_id = 2, .buy_type = gdUZinda::Single, .step = 9}});
  // Going to the other tab and back makes the panels show the changed counters.
  game.tap("btn_etc");
  game.tap("btn_unit");
  const std::string second = "zindu_7/zindu_btn_a/zindu_btn01";
  EXPECT_EQ(game.text(second + "/dia_value"), "40");
  EXPECT_EQ(balloons(second), std::pair(false, true));
  // Step 9 has no price, so the button tells of a fault and is disabled instead of offering a
  // sale.
  EXPECT_EQ(game.text(oneOfAll), "不具合発生");
  EXPECT_FALSE(game.find(oneOfAll)->get<UICommonButton>()->isEnabled());
}

TEST(PrizeDraws, TheirScreensDoWithoutWhatTheStoreLacks) {
  // No draw was chosen, so Chosen() gives null and the screen has neither tabs nor pages.
  Playing game(Newcomer, View::UIZinduPickupDetail);
  EXPECT_FALSE(game.find("tab_unit") || game.reaches("btn_arrow_l") || game.reaches("btn_arrow_r"));

  ASSERT_FALSE(gdUserData::Unit().Character.find(30));
  gdUserData::Zinda().UnitList = {30};
  game.open(View::UIZinduResult);
  game.look("draws/result_of_a_stranger");
  EXPECT_FALSE(game.find("own_data_win")->isActiveInTree());
  EXPECT_TRUE(game.find("unit_000/ic_new")->isActiveInTree());
  EXPECT_EQ(game.text("alone/name"), gdTable::Instance()->Unit.Item(30)->name1);
  game.tap("unit_000");
  EXPECT_EQ(game.view(), View::UIUnitStatusView);
}

class DrawVariant : public TestWithParam<std::uint8_t> {};
INSTANTIATE_TEST_SUITE_P(, DrawVariant, Values(1, 2, 3));

TEST_P(DrawVariant, PlaysItsClipsInTheirOrder) {
  // The variants 1 to 3 go with the rarities 3 to 5, and so with the clips rare_3 to rare_5.
  const std::uint8_t n = GetParam(), rarity = n + 2;
  Drawing game;
  std::vector<std::uint16_t> units{7, 8, 1, 3, 13, 14, 12, 16, 24, 29};
  if (n == 1) units = {6};
  const Running show = game.animate({n, n, n, rarity}, units);
  const std::pair<std::string, int> moments[] = {{formatText("start_{0}", n), 42},
                                                 {formatText("aura_{0}", n), 48},
                                                 {formatText("main_{0}", n), 76},
                                                 {formatText("rare_{0}", rarity), 38},
                                                 {n == 1 ? "result_1_1" : "result_1_2", 60},
                                                 {"result_2_1", 50}};
  for (const auto& [clip, frame] : moments) {
    game.until([&] { return game.plays(clip) && game.root()->frame() >= frame; });
    if (clip.starts_with("result_2")) EXPECT_THAT(Mixer::get().sounding(), Contains("JG014_ZINDU"));
    game.look(formatText("draws/clips/{0}_{1}", n, clip));
    // Only the aura gets a tap. The later clips have to follow by themselves, up to the end of the
    // show.
    if (clip.starts_with("aura")) game.touch();
  }
  game.until([&] { return show.finished(); }, 1000);
  EXPECT_THAT(game.warnings, IsEmpty());
}

TEST(DrawAnimation, TheAuraWaitsForATapAndWhatIsMissingIsLeftOut) {
  Drawing game;
  EXPECT_TRUE(game.animate({1, 1, 1, 3}, {}).finished());

  // There is no start clip 9, and a 0 picks no clip. What remains is aura_1 and, after the tap,
  // the result.
  game.animate({9, 1, 0, 0}, {6});
  game.frames(5);
  game.touch();
  game.frames(200);
  ASSERT_TRUE(game.plays("aura_1")) << "a tap before the loop doesn't count";
  // The aura loops from frame 30 on; a lower frame would mean that it had started over from its
  // beginning.
  for (int frame = 0; frame < 70; ++frame, game.frames()) ASSERT_GE(game.root()->frame(), 30);
  game.touch();
  EXPECT_TRUE(game.plays("result_1_1"));
}

TEST(DrawAnimation, GivesEverythingBackWhenItIsCutShort) {
  Drawing game;
  const auto stage = UICameraHolder::Camera_ssp();
  const auto isHeard = [] {
    std::vector<float> sound(8000);
    // After the skip only music can still sound, so silence means that the music is held and not
    // that a short sound has ended.
    Mixer::get().skip(200'000);  // what is no music has ended by then
    Mixer::get().mix(sound);
    return std::ranges::any_of(sound, [](float sample) { return sample != 0; });
  };
  Running show = game.animate({0, 1, 0, 0}, {6});
  game.frames(5);
  EXPECT_FALSE(isHeard());
  // The back key must do nothing here; had it left the view, the check of the view below would
  // fail.
  game.back();
  show.cancel();
  bsFadeManager::Instance()->Immediately(true);
  game.frames(20);
  EXPECT_EQ(game.view(), View::UIZinduTop);
  EXPECT_FALSE(game.root() || stage->get<Camera>()->isEnabled());
  EXPECT_EQ(stage->scale().x, 1);
  EXPECT_TRUE(isHeard());
  EXPECT_TRUE(game.reaches(oneOfAll));

  game.settles = true;
  game.buy(oneOfAll);
  game.until([&] { return bool(game.root()); });
  // This time the whole scene is left in the middle of the show. A purchase dialog must still open
  // and close as usual afterwards.
  game.leave();
  game.open(View::UIZinduTop);
  game.tap(oneOfAll);
  game.back();
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);
}

}  // namespace
