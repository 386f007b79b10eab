/*
 * Checks the gauges at the fighters and the headers along the upper edge in battles that are
 * really played. A test sets up the fighters, begins the battle, changes its data or lets turns
 * and frames pass, and then reads fills, sprite names and texts out of the scene. Hud serves most
 * tests; the arena needs Staging, with a party and a proxy of its own.
 */
#include <gmock/gmock.h>

#include "engine/draw/Canvas.h"
#include "engine/ui/LabelCount.h"
#include "engine/ui/Painter.h"
#include "game/battle/Hud_test.h"
#include "game/battle/Staging_test.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/hud/gauges/BattleHeaders.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/hud/gauges/UIWaiting.h"
#include "game/battle/stage/stack/BattleStackManager.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;
using enum EBattleMode;

namespace {

// The path starts at the fighter's own gauge, so the same name on another fighter's gauge can't be
// picked up.
template <class T>
::Ref<T> onGauge(Hud::Id id, std::string_view path) {
  return Hud::character(id)->gauge->object()->find(path)->get<T>();
}

// Joins both sets of digit labels, so a digit left behind in the unused set would show up as one
// too many.
std::string turnsLeft(Playing& game) {
  std::string digits = game.text("turn_mover_1") + game.text("turn_mover_2");
  std::erase(digits, ' ');
  return digits;
}

}  // namespace

TEST(Gauges, ATrailFollowsALossAndNoMaximumIsEmpty) {
  Hud game(2, 2);
  game.begin();
  const auto trail = onGauge<Sprite>(1, "white_ground"), bar = onGauge<Sprite>(1, "foreground");
  InGame::battle()->setAvatarHP(1, 100);
  game.until([&] { return bar->fillAmount < 0.2f; });
  game.frames(2);
  // The trail starts 0.5 above the bar's 0.1 and keeps 74 percent of the gap at each of three
  // steps: 0.5 shrinks to about 0.203, which puts it near 0.303.
  EXPECT_NEAR(trail->fillAmount, 0.1f + 0.5f * 0.74f * 0.74f * 0.74f, 1e-4);
  EXPECT_NEAR(game.find("hpgage_white")->get<Sprite>()->fillAmount, 0.51f, 1e-4);
  game.rest();
  // A nearly empty bar has more red than green; at 900 it is the other way round.
  EXPECT_GT(bar->color().r, bar->color().g);

  game.edit(1, [](SBattleParam& one) { one.bs.hp = 900, one.bs.op = one.bs_max.op = 0; });
  // Only a loss is trailed. After a gain the white ground stands at the new value, too.
  EXPECT_FLOAT_EQ(trail->fillAmount, 0.9f);
  EXPECT_LT(bar->color().r, bar->color().g);
  // Here both the value and its maximum are 0, and the share must come out as 0 instead of failing
  // in a division.
  EXPECT_EQ(game.find("auracostgage")->get<Sprite>()->fillAmount, 0);
}

TEST(Gauges, TheAttributeFillsUntilTheCommandIsDue) {
  Hud game(1, 1);
  game.fighter(1).attackCmd.turn = 4;
  game.begin();
  const auto icon = onGauge<Sprite>(1, "characlass/turn_progress/class_fg");
  EXPECT_EQ(icon->fillAmount, 1);
  game.tapAndRest("btn_attack");
  // With a wait of 4 turns each turn adds a quarter: the icon is empty right after the command and
  // full again four turns later.
  for (const float fill : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
    EXPECT_NEAR(icon->fillAmount, fill, 0.02);
    game.nextTurn(), game.frames(2);
    InGame::StackManager->sync();  // as in every turn of a guild battle
  }
}

TEST(Gauges, AilmentsTakeTurnsEachWithItsCount) {
  Hud game(1, 1);
  game.begin();
  const auto seen = [&] {
    // Gathers each pair of icon and count that appears within 70 frames, long enough for two
    // ailments to take their turns. The set sorts them, so the order in which they appear doesn't
    // matter.
    std::set<std::string> all;
    for (int frame = 0; frame < 70; ++frame, game.frames())
      all.insert(onGauge<Sprite>(1, "abnormal_pos")->spriteName() + " " +
                 onGauge<Label>(1, "abnormal_pos/value")->text());
    return all;
  };
  const auto poison = [](SBattleParam& one) {
    // Ending three turns after the current one makes the label read 3.
    Hud::afflict(one, EFFECT(AddStatus_DeadlyPoison), Fighting::slot(0).turn + 3);
  };
  game.edit(1, poison);
  EXPECT_THAT(seen(), ElementsAre("Btl_icn_abnormal_000 3"));
  game.edit(1, [](SBattleParam& one) { one.effects = {}; });
  // No icon and no count leave just the space that joins them.
  EXPECT_THAT(seen(), ElementsAre(" "));
  game.edit(1, [&](SBattleParam& one) { poison(one), Hud::afflict(one, EFFECT(AddStatus_Darkness)); });
  // Darkness is given no end, so its icon comes without a number.
  EXPECT_THAT(seen(), ElementsAre("Btl_icn_abnormal_000 3", "Btl_icn_abnormal_006 "));
}

TEST(Gauges, AMarkerPointsAtThoseWhoCanBeChosenAndTellsTheChosenOnesSide) {
  Hud game(2, 2);
  game.begin();
  const auto marker = [](Hud::Id id) { return onGauge<Sprite>(id, "chara_select_target"); };
  const float depth = game.character(21)->position().z;
  EXPECT_FALSE(marker(1)->object()->isActive());
  // The second argument says who is chosen: 1 and 22 are, and get the colour of their side, while
  // 21 can merely be chosen and gets the plain arrow.
  for (const Hud::Id id : {1, 21, 22}) game.character(id)->SetTargetCursolVisible(true, id != 21);
  game.rest();
  EXPECT_EQ(marker(1)->spriteName(), "chara_select_arrow_green");
  EXPECT_EQ(marker(22)->spriteName(), "chara_select_arrow_red");
  EXPECT_EQ(marker(21)->spriteName(), "chara_select_arrow");
  // The mark also moves the fighter itself, by more than 200 along z.
  EXPECT_LT(game.character(21)->position().z, depth - 200);
  game.see("markers");
  game.character(1)->SetTargetCursolVisible(false, false);
  EXPECT_FALSE(marker(1)->object()->isActive());
}

TEST(Gauges, WithEveryMarkOnAStillFrameLaysOutNoLabel) {
  Hud game(13, 13);
  for (SBattleAvatar& one : game.fighters) {
    one.param.attackAttr = static_cast<int>(one.id() % 4), one.param.attackCmd.turn = 5;
    // Spreads the fighters over five levels from 100 to 900: 21 leaves a remainder of 1 and gets
    // 300, 22 gets 500.
    one.param.bs.hp = static_cast<int>(100 + one.id() % 5 * 200);
    Hud::afflict(one.param, one.id() % 2 ? EFFECT(AddStatus_DeadlyPoison) : EFFECT(AddStatus_Darkness), 12);
    for (const int effect :
         {EFFECT(CountDown_AddCountDown), EFFECT(Buff_Power_Percentage), EFFECT(Debuff_Speed_Percentage)})
      Hud::afflict(one.param, effect, 4);
  }
  game.begin(eTutorialGuildBattle);
  // Five opponents aim at fighter 1, who strikes back at 22, so that commands are under way as
  // well.
  for (const Hud::Id id : {21, 22, 23, 24, 25, 1})
    InGame::battle()->addBattleCommand(id, eNormalAttack, id > 1 ? 1 : 22);
  game.nextTurn(), game.frames(60);
  game.see("guild");

  const auto drawSomeFrames = [&] {
    for (int frame = 0; frame < 3; ++frame, game.frames(15)) {
      Canvas::get().begin({0, 0, 0, 1});
      Painter::get().draw();
      Canvas::get().end();
    }
  };
  drawSomeFrames();  // a label is sharpened once it has kept its scale
  const long before = labelsLaidOut();
  drawSomeFrames();
  // Three more drawings, with 15 frames after each, must not lay out a single label again.
  EXPECT_EQ(labelsLaidOut(), before);
}

TEST(Headers, TheTurnsLeaveNoDigitBehindAndWithoutALimitHaveNone) {
  Hud game(1, 1);
  game.begin();
  // The numbers lose digits step by step, so each would uncover what the one before left behind.
  // In 1000 the hundreds label takes the 10 whole, and the empty last entry stands for no limit.
  for (const std::optional<int> left : {std::optional(1000), {105}, {99}, {10}, {9}, {0}, {}}) {
    game.find("turn_direction2")->get<UITurn>()->ShowTurns(left);
    EXPECT_EQ(turnsLeft(game), left ? std::to_string(*left) : "");
    EXPECT_EQ(game.shows("turn_infinity"), !left);
  }
}

TEST(Headers, TheArenaCountsDownAndNamesBothPlayers) {
  struct Server : CBattleProxy_Single {
    void enter(int missionID, std::span<const SBattleAvatar> avatars) override {
      CBattleProxy_Single::enter(missionID, avatars);
      // Puts the start three seconds after entering, which leaves a countdown to look at; the
      // label is first read just below 3 seconds.
      until_start_milli_seconds = 3000;
    }
  };
  Staging game(Fighting::withCard(2));
  ASSERT_EQ(game.prepare(Fighting::missionOf(3)), std::nullopt);
  // A copy, because the loop below appends to the list it is taken from.
  const std::vector<SBattleAvatar> party = BattlePrepare::I().avatars;
  ASSERT_EQ(BattlePrepare::I().setupMission_ForDebug(arenaMission), std::nullopt);
  for (SBattleAvatar one : party) {
    // Team 0 is made up of the altered copies alone.
    if (one.team() == 0) continue;
    BattlePrepare::I().avatars.push_back(one);
    // Each member goes in a second time as an opponent: avatar 1 comes back as 1001 in team 0,
    // with a name that looks like a colour tag.
    one.param.avatar_id += 1000, one.param.team_id = one.param.user_id = 0,
                                 one.param.config.name = "[ff0000]ほしぞら";
    BattlePrepare::I().avatars.push_back(one);
  }
  BattleData::BattleMode = ePvPBattle;
  CBattleProxyFactory::standIn = [] { return std::make_unique<Server>(); };
  game.enter();
  game.until([&] { return bool(game.find("Label_time")); }, Fighting::longest);
  EXPECT_THAT(game.text("Label_time"), StartsWith("00:02:9"));
  game.find("Label_time")->getInParents<UIWaiting>()->SetUntilTime(83.456f);
  // 83.456 seconds are 1 minute, 23 seconds and 45 hundredths; the rest is cut off, as rounding
  // would give 46.
  EXPECT_EQ(game.text("Label_time"), "01:23:45");
  game.frames(5);
  game.glimpse("hud_countdown");
  EXPECT_FALSE(game.reaches("Button"));
  // While the countdown runs the first turn hasn't begun, so the full limit is shown and not one
  // less.
  EXPECT_EQ(turnsLeft(game), std::to_string(InGame::battle()->getMaxTurn()));

  game.untilPlaying();
  game.frames(30);
  game.glimpse("hud_arena");
  EXPECT_EQ(game.text("player_left/label/name"), InGame::battle()->getAvatar(BattleData::UserAvatarID).name);
  // The brackets in a player's name have to arrive as plain text, letter for letter.
  EXPECT_EQ(game.text("player_right/label/name"), "[ff0000]ほしぞら");
  EXPECT_TRUE(game.reaches("pvp_chat_btn/chat_btn"));
  EXPECT_FALSE(game.reaches("btn_speed") || game.find("info_direction")->isActiveInTree());
  EXPECT_TRUE(game.find("card/disable_eff")->isActiveInTree()) << "no card is played there";
}
