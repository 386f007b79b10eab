/*
 * Plays a mission's result from the request that reports the battle to the view that follows,
 * against a test server. AfterBattle starts a mission there, fills the shared mission result as if
 * the battle had been won, and opens the result view. Tests change `result()` between win() and
 * show(), because score, rank and request are computed from it. Once the dialogs are gone,
 * checkGauges() compares the first page with the user data. Some tests never open the view and
 * look at the request alone.
 */
#include <gmock/gmock.h>

#include "app/input/bsInputTouch.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdMission.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "engine/sound/Mixer.h"
#include "engine/touch/Slider.h"
#include "entities/CMissionManager.h"
#include "entities/LevelProgress.h"
#include "entities/gdAvatar.h"
#include "game/Screens.h"
#include "game/download/Host_test.h"
#include "game/download/gsDownload.h"
#include "game/missions/MissionProgress_test.h"
#include "game/missions/result/SingleResultData.h"
#include "game/missions/rewards/UISingleResultList.h"
#include "game/missions/rewards/UISingleResultRewardDetailsDialog.h"
#include "game/units/awakening/Awakenings_test.h"
#include "rules/Growth.h"
#include "server/Rewards.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/M_Rank.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Sight.h"
#include "ui/view/bsFadeManager.h"

namespace {

using namespace btl;
using namespace testing;
using enum EAggregateIndex;
using Rank = EMissionClearRank;

constexpr int firstMission = 10011, map = View::UINormalMissionView,
              missionList = View::UINormalMissionMissionSelectView;

// Newcomer runs first and the changes follow in list order, so a change that loops over units or
// blocks sees just what was given before it. The list is captured by value because the returned
// function outlives this call.
Prepare newcomerWith(std::vector<Prepare> changes) {
  return [=](server::Call& call) {
    Newcomer(call);
    for (const Prepare& change : changes) change(call);
  };
}

class AfterBattle : public Fighting {
 public:
  using Fighting::Fighting;

  // As the choice of the party will do it.
  void startChosen(std::uint8_t times = 1) {
    // The mission must have been chosen already: win() does it with selectMission(), the first
    // test by tapping through the views.
    const gdOutGameTemp chosen = gdOutGame::Instance()->Temp;
    MissionStartRequestBody start{chosen.area, chosen.stage, chosen.mission, chosen.difficult, 1, 0, times};
    // Without a campaign on the stage the id keeps its default; the test of triple stamina relies
    // on it being filled here.
    if (const auto* campaign = gdOutGameMissionStage{chosen.stage}.Campaign())
      start.mission_stage_campaign_id = campaign->mission_stage_campaign_id;
    // The request has to be finished before the setup, which is given the MissionStart of the user
    // data. The two report failure in opposite ways: here false is a failure, below a value is one
    // and holds the message.
    if (!finish(netSeqMissionStart::Ask(start))) fail("the server doesn't start the mission");
    if (const auto failed =
            finish(BattlePrepare::I().setupSingleMission(start, gdUserData::Mission().MissionStart)))
      fail(*failed);
  }

  // It ends with a perfect score, without being fought. `result()` may be changed before it is shown.
  void win(int mission, std::uint8_t times = 1) {
    BattlePrepare::selectMission(mission, 1);
    startChosen(times);
    // Stands for the battle saved on the device. Tests later ask HasSuspendData() to see whether
    // the result has removed it or kept it for another try.
    gdUserData::SaveSuspendStaticData({1}), gdUserData::SaveSuspendDynamicData({1});
    // As many cleared waves as the mission has make a victory. Tests lower clearWave for a lost
    // battle, or set it to 0 for one that ended in its first wave.
    result().isBattleFinised = true, result().clearWave = std::ssize(result().mission_wave_ids);
    result().playerTeam = ETeamID::eBlue;
    // A full clear without any figures earns no more than turn_30_clear_pt, so these critical hits
    // bring the rest of the points for an S.
    own()[ePartyCritical] = 100;
  }
  SAggregate& own() { return result().aggs[playerId()]; }

  // Goes through the HOME scene with the result as its default view. It merely requests the scene,
  // so callers must wait for something on the page before they check it.
  void show() {
    leave();
    UIViewHolder::defaultView = View::UISingleResultView;
    bsSceneManager::Instance()->Request(bsScene::HOME);
  }
  void untilShown(const std::string& path) {
    until([&] { return shows(path); }, 1200);
  }
  // Cues mark moments of the presentation. A cue is found only while it sounds, so wait for it
  // before doing anything that could take longer than the sound.
  void untilHeard(const std::string& cue) {
    until([&] { return std::ranges::count(Mixer::get().sounding(), cue); }, 1200);
  }
  // An awakening may come between the rewards and the next view. Either one ends the first wait;
  // an awakening is sat through and the view awaited again. Use untilShown() instead where the
  // awakening itself is to be tested.
  void untilIn(int next) {
    until([&] { return view() == next || shows("ui_auto_gousei"); }, 1200);
    if (view() != next) sitThroughAwakenings(*this);
    until([&] { return view() == next; }, 1200);
    settle();
  }
  // Takes its picture in the middle of an animation, without waiting for the page to settle.
  void glimpse(const std::string& name) {
    createFolders("build/tour/result");
    save("build/tour/result/" + name + ".png");
    EXPECT_THAT(sight::flaws(), IsEmpty()) << name;
  }

  // Closes all dialogs on the way to the first page's button.
  void sitThrough() {
    // Returns when the button is there and no dialog is in front; if both are there, the dialog is
    // answered first. Any number of dialogs will do, even none. Without the pause, a dialog that
    // is still closing would be answered twice.
    for (;;) {
      frames(10);  // one may be closing
      until([&] { return sight::frontDialog() || shows("ui_single_result01(Clone)/btn_next/btn00_m"); },
            1500);
      if (!sight::frontDialog()) return;
      answer();
    }
  }
  // The list of awards tells the pages apart: while it isn't shown, the tap goes to the first
  // page's button.
  void next() {
    tap(shows("award_list_view") ? "ui_single_result02(Clone)/…/btn00_m"
                                 : "ui_single_result01(Clone)/…/btn00_m");
  }
  // Waits between the taps, since next() would otherwise still find the first page and tap its
  // button again. It doesn't wait for what follows the second page.
  void nextToTheEnd() {
    next();
    untilShown("ui_single_result02(Clone)");
    next();
  }

  // What the first page says in the end is what the server has.
  void checkGauges() {
    checkStore();
    const auto check = [&](const std::string& value, const std::string& bar, std::uint32_t level,
                           float part) {
      EXPECT_EQ(text(value), std::to_string(level)) << value;
      EXPECT_NEAR(find(bar)->get<Slider>()->value(), part, 1e-4) << bar;
    };
    // At its cap a level has no next one to approach, so the bar must be full: an avatar at level
    // 99 of 99 expects 1, whatever its experience.
    const auto checkLevel = [&](const std::string& gauge, const auto& of, int lv_type, int cap) {
      check(gauge + "/value", gauge + "/gage", of.lv,
            of.lv < cap ? levelProgress(lv_type, of.lv, of.exp) : 1);
    };
    const gdUserGeneral& player = gdUserData::General();
    check("player_info/rank_value", "player_info/rank_gage", player.PlayerRank(),
          rankProgress(player.PlayerRank(), player.Exp()).fraction());
    const gdAvatar& avatar = *result().GetAvatar();
    checkLevel("avatar_info/lv", avatar, 0, 99);
    // Only active blocks take a number, so a passive one leaves no gap: with 102, a passive 109
    // and 103, the last is at inchip_02. The page shows three blocks, so the board should hold no
    // more active ones than that when this is called.
    for (int line = 0; const auto& place : avatar.getAuraMemory(true)->contents)
      if (const gdSkillBlock& block = *place.skillblock(gdUserData::Belongings()); place.isActiveBlock())
        checkLevel(formatText("inchip_{0:D2}", ++line), block, block.Master()->lv_type, block.lv_max);
    // A 0 is an empty place in the party. It uses up no panel number, so the panels of the others
    // close ranks.
    for (int panel = 0; const std::uint16_t id : result().GetParty()->unit_id) {
      if (id == 0) continue;
      const gdUnit& unit = *gdUserData::Unit().GetUnit(id);
      const std::string at = formatText("chara_info_{0:D2}", ++panel);
      checkLevel(at + "/lv", unit, unit.Master()->lv_type, unit.lv_max);
      // The cast keeps the division from being one of integers. The number is cut off, not
      // rounded: 199 of 200 gives a bar of 0.995 and the text 99.
      const float close = static_cast<float>(unit.friendly) / unit.Master()->friendly_max;
      check(at + "/intimacy/value", at + "/intimacy/gage", close * 100, close);
    }
  }
};

// Enough for tests that start several missions or pay for one three times.
void withStamina(server::Call& call) { call.player.u_status.stamina = 200; }

// Owning a block isn't enough to see it grow: it must also lie on the avatar's board. 102 lands in
// row 0 and 104 in row 2.
void withBlocks(server::Call& call) {
  for (std::uint8_t row = 0; const std::uint16_t id : {102, 104}) {
    give(call, {.type = RewardKind::eSkillBlock, .value = id, .num = 1});
    call.player.u_avatar[0].u_skillblock_position.push_back({.am_no = 1, .skillblock_id = id, .pos_y = row});
    row += 2;
  }
}

// All are one point short of being the best of friends.
void withFriends(server::Call& call) {
  // Any gain from the battle then completes the friendship, which brings its sound and its
  // rewards. Changes that add units must come before this one.
  for (auto& unit : call.player.u_unit) unit.friendly = call.tables.Unit.Item(unit.unit_id)->friendly_max - 1;
}

// Fights a real battle in auto mode instead of calling win(), so its score isn't known beforehand
// and is only expected to be above 0.
TEST(Missions, LeadFromHomeThroughABattleToTheNextOne) {
  AfterBattle game(Newcomer);
  game.settles = true;
  game.open(View::UIHomeView);
  game.tap("btn_mission");
  game.tap("mission_stage_list_001/stage");
  game.tap("button_000/btn01_s");
  game.back();
  game.tap("btn_ok");

  game.settles = false;
  game.startChosen();
  // Read before the battle is paid for, so that the difference afterwards is the amount on the
  // second page. The text has its thousands grouped: 2500 becomes 2,500.
  const std::uint32_t dovin = gdUserData::General().Dovin();
  game.enter();
  game.untilPlaying();
  game.setAuto(true);
  game.untilLeft();

  game.sitThrough();
  game.look("result/after_a_battle");
  EXPECT_GT(std::stoi(game.text("player_info/score/score_value")), 0);
  game.checkGauges();
  game.next();
  game.settle();
  EXPECT_EQ(game.text("bg/value"), formatText("{0:#,0}", gdUserData::General().Dovin() - dovin));
  game.next();

  game.untilIn(missionList);
  game.look("result/next_mission");
  // Clearing 10011 opens 10012, which now heads the list, is marked as new and has the focus.
  EXPECT_THAT(game.text("button_000"), HasSubstr(gdOutGameMissionSet{firstMission + 1}.Master()->name));
  EXPECT_TRUE(game.shows("button_000/status_new"));
  EXPECT_TRUE(game.shows("button_000/list_forcus"));
  EXPECT_THAT(game.text("ui_header_right(Clone)"),
              HasSubstr(formatText("{0:#,0}", gdUserData::General().Dovin())));
  game.back();
  game.untilIn(map);
}

TEST(Result, IsPresentedStageByStage) {
  AfterBattle game(newcomerWith({withBlocks, withFriends}));
  // Set before the server is asked for the result, as the list of rewards must have an inspiration
  // and a chest's content further down.
  game.server().setChance(1);
  game.win(firstMission);
  const std::uint32_t dovin = gdUserData::General().Dovin();
  game.show();

  // Collects the last letter of the sprite's name, as in guild_rank_font_c, each time it changes.
  // A letter that stays for many frames counts once, so C, B, A and S give "cbas". Beginning at D
  // would fill the four places with "dcba" and fail.
  std::string stamps;
  game.until([&] {
    const auto letter = game.find("rank_pos(Clone)/rank_font");
    if (letter && !stamps.ends_with(letter->get<Sprite>()->spriteName().back()))
      stamps += letter->get<Sprite>()->spriteName().back();
    return stamps.size() == 4;
  });
  EXPECT_EQ(stamps, "cbas");
  game.frames(20);
  game.glimpse("1_score");
  // The header is hidden during the presentation; the end of the test makes sure that it can be
  // reached again in the list of missions.
  EXPECT_FALSE(game.shows("ui_header_right(Clone)"));
  game.untilHeard("JG006_RESULT");
  game.frames(40);
  game.glimpse("2_rank");
  // Here the back button moves the presentation on to the rewards of the rank, as a tap would, and
  // doesn't leave the view.
  game.back();

  game.until([] { return bool(sight::frontDialog()); });
  game.look("result/3_rank_rewards");
  EXPECT_THAT(game.dialog(), ContainsRegex("Sランク.*ダイヤ × 5 Aランク.*Bランク"));
  EXPECT_EQ(game.text("player_info/score/score_value"),
            std::to_string(CCalcSingleResultScore(game.result()).score));
  game.answer();
  game.frames(36);
  game.glimpse("4_experience");
  game.untilHeard("SE_FRIENDLY_MAX");
  game.frames(20);
  game.glimpse("5_levels");
  game.untilShown("rank_up");
  game.frames(30);
  game.glimpse("6_new_rank");
  // The user data has the final rank as soon as the reply is in, while the page is still counting
  // up to it.
  EXPECT_EQ(game.text("rank_up/banner/text"), std::to_string(gdUserData::General().PlayerRank()));
  game.until([] { return bool(sight::frontDialog()); });
  game.look("result/6_rank_up");
  EXPECT_THAT(game.dialog(),
              AllOf(ContainsRegex(formatText("ランク.*1→.*{0}\\[-\\]", gdUserData::General().PlayerRank())),
                    HasSubstr("スタミナがいっぱい")));
  game.answer();
  game.frames(60);
  game.glimpse("7_inspiration");
  game.sitThrough();
  game.look("result/8_grown");
  EXPECT_FALSE(game.shows("ui_single_result01(Clone)/advice"));
  game.checkGauges();

  game.next();
  game.frames(3);
  EXPECT_FALSE(game.reaches("ui_single_result02(Clone)/…/btn00_m")) << "a double tap would skip the page";
  game.untilShown("ui_single_result02(Clone)/btn_next/btn00_m");
  game.look("result/9_rewards");
  EXPECT_EQ(game.text("bg/value"), formatText("{0:#,0}", gdUserData::General().Dovin() - dovin));
  EXPECT_THAT(game.text("award_list_view"),
              ContainsRegex("持ちものか、プレゼントに入りました.*ひらめいた.*宝箱の中身"));
  game.drag("award_list_view", {0, 500});
  game.look("result/9_rewards_scrolled");
  EXPECT_THAT(game.text("award_list_view"), HasSubstr("なかよしの報酬 × 10 × 10 × 10 × 10"));
  // Back must not leave the page of rewards; the way on is its button.
  game.back();
  game.settle();
  EXPECT_EQ(game.view(), View::UISingleResultView);

  game.next();
  game.untilIn(missionList);
  // An accepted result removes the saved battle that win() has left.
  EXPECT_FALSE(gdUserData::HasSuspendData());
  EXPECT_TRUE(game.reaches("ui_header_right(Clone)/…/btn_menu"));
}

TEST(Result, OfTripleStaminaUnderACampaignCanBeSkipped) {
  AfterBattle game(newcomerWith({cleared(firstMission), withBlocks, withStamina}));
  game.win(firstMission, 3);
  // Makes sure that the stage has a campaign at all; without one the test would pass without
  // covering it.
  ASSERT_NE(game.result().singleMissionInfo.mission_stage_campaign_id, 0);
  const std::uint32_t dovin = gdUserData::General().Dovin();
  game.show();
  game.untilHeard("SE_RANK_VIEW");
  // The first press skips the counting: two frames later the final score, the S and the result's
  // music must all be there.
  game.press({480, 100});
  game.frames(2);
  EXPECT_EQ(game.text("rank_direction/score/score_value"),
            std::to_string(CCalcSingleResultScore(game.result()).score));
  EXPECT_EQ(game.find("rank_pos/rank_font")->get<Sprite>()->spriteName(), "guild_rank_font_s");
  EXPECT_THAT(Mixer::get().sounding(), Contains("JG006_RESULT"));
  game.answer();
  // Waits until the rank's bar has begun to fill, so that the second press interrupts the growth
  // and not something before it.
  game.until([&] { return game.find("rank_gage")->get<Slider>()->value() > 0; });
  game.press({480, 100});
  EXPECT_THAT(game.text("profits/value_00"), StartsWith(std::to_string(gdUserData::General().Exp())));
  // The player rises by more than one rank, so the skip has to jump over whole fillings of the
  // bar. The gauges are checked while the dialog is still unanswered, as they must be final right
  // after the press.
  EXPECT_GT(gdUserData::General().PlayerRank(), 2u);
  game.checkGauges();
  game.answer(Dialog::SINGLE_RESULT_RANKUP1);
  game.sitThrough();
  game.next();
  game.settle();
  EXPECT_EQ(game.text("bg/value"), formatText("{0:#,0}", gdUserData::General().Dovin() - dovin));
  game.next();
  game.untilIn(missionList);
  // A mission that had been cleared before opens nothing new, so the choice stays on it.
  EXPECT_EQ(gdOutGame::Instance()->Temp.mission, firstMission);
}

// The page and the server each choose the blocks, and both must take the first three active ones
// in the board's order. Of 102, 109, 103, 104, 105 and 106 that leaves 102, 103 and 104: 109 is
// passive, and the last two come too late.
TEST(Result, GrowsTheThreeBlocksThatItShowsAndNoOthers) {
  AfterBattle game(newcomerWith({[](server::Call& call) {
    auto& board = call.player.u_avatar[0].u_skillblock_position;
    board.clear();
    for (const std::uint16_t id : {102, 109, 103, 104, 105, 106}) {  // 109 is passive
      give(call, {.type = RewardKind::eSkillBlock, .value = id, .num = 1});
      board.push_back({.am_no = 1, .skillblock_id = id});
    }
  }}));
  game.win(firstMission);
  const CCalcSingleResultScore score(game.result());
  EXPECT_THAT(SingleResultData(game.result(), score).Skill,
              ElementsAre(Field(&srUnitInfoBase::Id, 102), Field(&srUnitInfoBase::Id, 103),
                          Field(&srUnitInfoBase::Id, 104)));

  // Asks the server without opening the view. The blocks that have gained experience are the ones
  // it has chosen.
  ASSERT_TRUE(game.finish(netSeqMissionResult::Ask(score.request)));
  std::vector<int> grown;
  for (const auto& place : game.result().GetAvatar()->getAuraMemory(true)->contents)
    if (place.skillblock(gdUserData::Belongings())->exp > 0)
      grown.push_back(place.skillblock(gdUserData::Belongings())->skillblock_id);
  EXPECT_THAT(grown, ElementsAre(102, 103, 104));
}

TEST(Result, EndsOnTheHighestLevels) {
  AfterBattle game(newcomerWith({[](server::Call& call) {
    withBlocks(call);
    // Adds to the experience instead of setting it, so it ends one point short of the cap only for
    // those who start with none. The blocks are given first, for the loop below to reach them.
    const auto justBelow = [&](auto& one, int lv_type, int cap) {
      rules::addExp(call.tables, one, rules::levelRow(call.tables, lv_type, cap)->total_exp - 1);
    };
    addPlayerExp(call, call.tables.Rank.Item(999)->total_exp - 1);
    justBelow(call.player.u_avatar[0], 0, 99);
    for (auto& unit : call.player.u_unit)
      justBelow(unit, call.tables.Unit.Item(unit.unit_id)->lv_type, unit.lv_max);
    for (auto& block : call.player.u_skill_block)
      justBelow(block, call.tables.SkillBlock.Item(block.skillblock_id)->lv_type, block.lv_max);
  }}));
  game.win(firstMission);
  game.show();
  game.answer();
  game.untilHeard("JG001_LEVEL_RANK_UP");
  game.answer({Dialog::SINGLE_RESULT_RANKUP1, {"ランク{9}998→{9}999{9}"}});
  EXPECT_EQ(game.text("rank_value"), "999");
  game.checkGauges();
}

// Levels are set without the experience that belongs to them. The page must keep the stored 50 and
// show a full bar, not work out a lower level or a negative part. "5050" is both texts joined.
TEST(Result, ShowsStoredLevelsWhoseExperienceIsTooSmall) {
  AfterBattle game(newcomerWith({[](server::Call& call) {
    call.player.u_status.player_rank = call.player.u_avatar[0].lv = 50;
    call.player.u_unit[0].lv = 20;
  }}));
  game.win(firstMission);
  game.show();
  game.sitThrough();
  for (const char* gauge : {"rank_gage", "avatar_info/lv/gage"})
    EXPECT_EQ(game.find(gauge)->get<Slider>()->value(), 1) << gauge;
  EXPECT_EQ(game.text("rank_value") + game.text("avatar_info/lv/value"), "5050");
}

TEST(Result, OfALostBattlePaysForTheWavesThatWereWon) {
  AfterBattle game(newcomerWith({withFriends}));
  game.win(firstMission);
  game.result().clearWave = 1;
  // Another party is active while the result is shown, yet the gains must go to the one that
  // fought. Party 1 is active again before checkGauges() looks at the members.
  gdUserData::Party().UpdateActiveParty(2);
  game.show();
  game.untilHeard("JG006_RESULT");
  game.frames(40);
  game.glimpse("lost");
  EXPECT_THAT(game.find("effect_pos")->children(), IsEmpty()) << "nothing celebrates it";
  EXPECT_EQ(game.text("rank_direction/score/score_value"), "－");
  game.sitThrough();
  game.look("result/lost_grown");
  EXPECT_TRUE(game.shows("ui_single_result01(Clone)/advice"));
  gdUserData::Party().UpdateActiveParty(1);
  game.checkGauges();
  game.next();
  game.settle();
  EXPECT_THAT(game.text("award_list_view"), HasSubstr("なかよしの報酬 × 10 × 10 × 10 × 10"));
  game.next();
  game.untilIn(missionList);
  // A lost battle opens no next mission, so the same one stays chosen.
  EXPECT_EQ(gdOutGame::Instance()->Temp.mission, firstMission);
}

TEST(Result, SendsWhatTheBattleHasLeft) {
  AfterBattle game(Newcomer);
  game.win(firstMission);
  auto& battle = game.result();
  // Computes the request anew on each call, so every expectation sees all changes made to the
  // battle up to there. The order of the steps below matters.
  const auto sent = [&] { return CCalcSingleResultScore(battle).request; };
  // Ranks count from 0 for none to 5 for S, so each indexes its letter; there is one letter per
  // wave.
  const auto waveRanks = [&] {
    std::string ranks;
    for (const auto& wave : sent().wave_assessment_list) ranks += "NDCBAS"[wave.assessment_rank];
    return ranks;
  };
  ASSERT_EQ(battle.mission_wave_ids.size(), 2u);

  const std::int64_t me = game.playerId(),
                     mate = CMissionManager::battleIdOfUnit(battle.GetParty()->unit_id[0], 1);
  ASSERT_EQ(BattlePrepare::I().avatars[1].id(), mate);
  // The team's figures are combined: 2 and 3 kills make 5, while the enemy's 50 stay out because 5
  // isn't in the team. Damage takes the highest value, 90, where a sum with -1 would give 89. 77
  // has no figures and must do no harm.
  battle.teamAvatarID[ETeamID::eBlue] = {me, mate, 77};
  game.own()[ePlayerKills] = 2, game.own()[ePlayerMaxDamage] = 90, game.own()[ePlayerSkillRecoverCommand] = 1;
  battle.aggs[mate][ePlayerKills] = 3, battle.aggs[mate][ePlayerMaxDamage] = -1;
  battle.aggs[5][ePlayerKills] = 50;  // an enemy
  EXPECT_THAT(toJson(sent()),
              AllOf(HasSubstr(R"("mission_area_id":11,"mission_stage_id":11,"mission_id":10011)"),
                    HasSubstr(R"("assessment_rank":5,"result_status":1)"),
                    HasSubstr(R"("mission_max_dmg":90,"mission_atk":0,"mission_heal":1)"),
                    HasSubstr(R"("mission_enemy_kill":5)")));
  EXPECT_EQ(waveRanks(), "SS");

  // A companion's hits alone bring the full marks for damage.
  auto& assessment =
      const_cast<Table::M_MissionAssessmentRow&>(*CCalcSingleResultScore(battle).missionAssessment);
  // At 1000 the damage dealt so far earns nothing, so four hits by the companion must account for
  // the whole add_dmg_pt. This writes to the game's own table and holds for each score computed
  // later in this test.
  assessment.enha_unit_dmg = assessment.trans_unit_dmg = assessment.emit_unit_dmg = assessment.conj_unit_dmg =
      assessment.mani_unit_dmg = assessment.spec_unit_dmg = 1000;
  const int without = CCalcSingleResultScore(battle).score;
  battle.aggs[mate][ePlayerTotalHit] = 4;
  EXPECT_EQ(CCalcSingleResultScore(battle).score, without + assessment.add_dmg_pt);

  // With no figures left, only the points for clearing in time remain.
  battle.aggs.clear();
  EXPECT_EQ(CCalcSingleResultScore(battle).score, assessment.turn_30_clear_pt);
  const_cast<Table::M_MissionRow*>(gdTable::Instance()->Mission.Item(firstMission))->normal_assessment_id =
      9999;
  EXPECT_EQ(waveRanks(), "CC");

  battle.clearWave = 1;
  EXPECT_EQ(waveRanks(), "CD");
  // The status is 1 for a victory, 4 for a finished battle with waves left, and 2 for one that was
  // broken off. The last has rank D and no points, even with a cleared wave.
  EXPECT_EQ(sent().result_status, 4);
  // Kills are listed with counts, so they are added up. They must match the enemies of the first
  // wave, the only one cleared, though no figures are left in aggs.
  std::size_t beaten = 0;
  for (const auto& kill : sent().enemy_kill_list) beaten += kill.cnt;
  EXPECT_EQ(beaten, CMissionManager::createMisionEnemyListFromMissionWaveID(*gdTable::Instance(),
                                                                            battle.mission_wave_ids[0], 0)
                        ->size());
  battle.isBattleFinised = false;
  EXPECT_EQ(sent().result_status, 2);
  EXPECT_EQ(sent().assessment_rank, Rank::eRankD);
  EXPECT_EQ(CCalcSingleResultScore(battle).score, 0);
}

TEST(Result, IsPaidOnceWhenItsReplyIsLost) {
  AfterBattle game(Newcomer);
  game.win(firstMission);
  const std::uint32_t dovin = gdUserData::General().Dovin();
  // The server handles the request but its answer is dropped, so the result is sent a second time.
  // The gain must still be that of one battle.
  game.failNext(endpoints::MissionResult, {.reply = GameServer::Fault::Drop});
  game.show();
  game.sitThrough();
  EXPECT_EQ(game.asked(endpoints::MissionResult).size(), 2u);
  game.checkGauges();
  game.next();
  game.settle();
  EXPECT_EQ(game.text("bg/value"), formatText("{0:#,0}", gdUserData::General().Dovin() - dovin));
}

TEST(Result, ThatIsRefusedChangesNothing) {
  AfterBattle game(newcomerWith({withStamina}));
  using namespace eStatusCodeTable;
  // `next` is the view where it ends, `isTold` says whether a dialog must be answered first, and
  // `isResumable` whether the saved battle is kept. A battle refused as cheated loses it, so it
  // can't be taken up again.
  const struct {
    int status, next;
    bool isTold, isResumable;
  } cases[] = {{SC_StaminaShortage, map, false, true},  // no dialog: it ends while the view still fades in
               {SC_ClosedZinda, map, true, true},
               {SC_CheatedMission, missionList, true, false}};
  for (const auto& [status, next, isTold, isResumable] : cases) {
    // Saves the battle anew for each case, so what an earlier refusal did to it doesn't matter.
    game.win(firstMission);
    game.failNext(endpoints::MissionResult, {.status = status});
    game.show();
    if (isTold) game.answer();
    game.untilIn(next);
    EXPECT_EQ(gdUserData::HasSuspendData(), isResumable);
    EXPECT_EQ(gdUserData::General().Exp(), 0u);
    game.checkStore();
  }
}

TEST(Result, OfAMissionLeftInItsFirstWaveIsNotShown) {
  AfterBattle game(Newcomer);
  for (const bool isSlow : {false, true}) {
    game.win(firstMission);
    game.result().isBattleFinised = false, game.result().clearWave = 0, game.result().aggs.clear();
    // Holding the reply lets the view come in before the answer does. Back must not leave it while
    // the request is open; dropping the token lets the reply through. In the fast case the token
    // is empty.
    Token slow = isSlow ? game.hold(endpoints::MissionResult) : Token();
    game.show();
    if (isSlow) {
      game.untilIn(View::UISingleResultView);
      game.back();
      game.settle();
      EXPECT_EQ(game.view(), View::UISingleResultView);
      slow.drop();
    }
    game.untilIn(missionList);
    EXPECT_EQ(gdOutGame::Instance()->Temp.mission, firstMission);
    EXPECT_FALSE(gdUserData::HasSuspendData());
  }
}

TEST(Result, LeadsToTheMapAfterAStagesEndAndFromAStageThatHasClosed) {
  AfterBattle game(newcomerWith({cleared(10011), cleared(10012), withStamina}));
  // 10013 is the last mission of its stage, so there is no next one in the list to lead to.
  game.win(10013);
  game.show();
  game.sitThrough();
  game.nextToTheEnd();
  game.untilIn(map);

  game.win(firstMission);
  // With no wave cleared the pages are skipped, which alone would lead to the list of missions.
  // The map is reached because area 11 ended a second ago. It is closed after win(), as the
  // mission has to be started while it is open.
  game.result().clearWave = 0;
  endArea(11, TimeSpan::seconds(-1));
  game.show();
  game.untilIn(map);
}

TEST(Result, OfAnEventLeadsBackToItsMissions) {
  AfterBattle game(Veteran);
  gdOutGame::InitMission(false);
  game.win(10041);
  // Skips the pages, as only the way back matters here: to the event's missions, and from there to
  // the events instead of the map.
  game.result().clearWave = 0;
  game.show();
  game.untilIn(View::UIEventMissionMissionSelectView);
  game.look("missions/event_missions_after_a_battle");
  EXPECT_TRUE(game.shows("button_001/list_forcus"));
  game.back();
  game.untilIn(View::UIEventMissionView);
}

TEST(Result, LeavesNothingBehindWhenItIsCutOff) {
  AfterBattle game(Newcomer);
  // The view can be cut off by the end of its scene or by another view in the same scene. The blur
  // and the tap handlers belong to objects that outlive it, so it has to undo both itself.
  for (const bool sceneEnds : {true, false}) {
    game.win(firstMission);
    game.show();
    game.untilHeard("SE_RANK_VIEW");
    EXPECT_TRUE(UIDialogHolder::Instance()->IsBlur());
    if (sceneEnds) game.leave();
    game.open(View::UIGiftBoxView);
    EXPECT_FALSE(UIDialogHolder::Instance()->IsBlur());
    EXPECT_TRUE(bsInputTouch::Instance()->OnTap.empty());
    game.back();
    game.settle();
    EXPECT_THAT(game.view(), AnyOf(View::UIHomeView, map));
  }
  // One request per battle: being cut off doesn't send the result again.
  EXPECT_EQ(game.asked(endpoints::MissionResult).size(), 2u);
}

TEST(Result, TakesNoDownloadAlongToTheTitle) {
  AfterBattle game(newcomerWith(
      {[](server::Call& call) { server::give(call, {.type = RewardKind::eUnit, .value = 5, .num = 1}); }}));
  game.win(firstMission);
  game.show();
  game.sitThrough();
  // If no file were removed, the next page would have nothing to download and the spoilt answer
  // would never be met.
  ASSERT_GT(gsDownload::RemoveOndemandDLFiles(), 0);
  TestHost host(game);
  host.spoil("illust_005", {.status = 500});
  game.next();
  game.until([] { return bool(sight::frontDialog()); });
  bsSceneManager::Instance()->Request(bsScene::TITLE);
  game.until([&] { return isIdleTitle(game); });
  // Leaves time for a late failure or another try to open its dialog at the title, which must not
  // happen.
  game.frames(150);
  EXPECT_EQ(game.dialog(), "");
}

TEST(Result, TellsWhatARewardIs) {
  AfterBattle game(Newcomer);
  game.win(firstMission);
  game.show();
  game.sitThrough();
  game.next();
  game.untilShown("ui_single_result02(Clone)");
  const auto many = ResultAwardInfo::reward(RewardKind::eItem, 201, 100'000);
  // Replaces the page's content with a single line of one reward. The icon stops at 99999 and
  // marks the excess, while the details give the full 100000.
  game.find("ui_single_result02(Clone)")
      ->get<UISingleResultList>()
      ->WakeUpSingleResultList("", Rank::eRankB, 0, {{{many}}});
  game.look("result/many");
  EXPECT_EQ(game.text("result_list_000"), "× 99999");
  EXPECT_TRUE(game.shows("result_list_000/grid/icon_template_00/ic_over"));
  game.tap("result_list_000/grid/icon_template_00");
  EXPECT_THAT(game.dialog(), HasSubstr("おにぎり もらった数 100000"));
  game.look("result/details");
  game.back();
  game.until([] { return !sight::frontDialog(); });

  const std::pair<ResultAwardInfo, const char*> cases[] = {
      {ResultAwardInfo::reward(RewardKind::eDovin, 0, 2500), "ドヴィン もらった数 2500 D どの島でも"},
      {ResultAwardInfo::reward(RewardKind::eItem, 60'000, 1), "もらった数 1 閉じる"},
      {ResultAwardInfo::reward(RewardKind::eUnit, 1, 1),
       R"(ミナト .+ もらった数 1 レアリティー：.*★.*攻撃属性：)"},
  };
  for (const auto& [reward, words] : cases) {
    openRewardDetails(reward);
    if (reward.Icon) game.look(formatText("result/details_{0}", reward.Category));
    EXPECT_THAT(game.dialog(), ContainsRegex(words));
    game.tap("btn_dialog_c_close");
    // Each dialog must be gone before the next is opened, and the short limit demands that it
    // closes almost at once.
    game.until([] { return !sight::frontDialog(); }, 2);
  }
}

TEST(Result, ShowsHowASecondCopyAwakensACompanion) {
  constexpr int mission = 10012, companion = 1;  // of whom its first clear gives a copy
  AfterBattle game(
      newcomerWith({clearedUpTo(mission - 1), [](server::Call& call) {
                      call.player.u_skill_block.clear();  // one that is learnt again would awaken
                    }}));
  game.win(mission);
  // A copy, since the awakening changes the unit: the new highest level is expected to be the old
  // one plus inc_lv_awake.
  const gdUnit before = *gdUserData::Unit().GetUnit(companion);
  game.show();
  game.sitThrough();
  game.nextToTheEnd();
  // Waits for the awakening itself, where untilIn() would have sat through it.
  game.untilShown("obi_under/prompt");
  EXPECT_FALSE(game.shows("ui_single_result02(Clone)"));
  EXPECT_EQ(game.text("awakening_unit/…/unit_name"), before.Master()->name1);
  EXPECT_EQ(game.text("awakening_unit/…/lv/no_red"),
            std::to_string(before.lv_max + before.Master()->inc_lv_awake));
  game.tap("obi_under/btn_next");
  game.until([&] { return game.view() != View::UISingleResultView; });
  game.settle();
  EXPECT_FALSE(bsFadeManager::Instance()->Cover()->IsCovered());
  game.checkStore();
}

}  // namespace
