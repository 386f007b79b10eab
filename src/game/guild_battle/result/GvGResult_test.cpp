/*
 * Tests the result of a guild battle and its records. Most tests play through the screens:
 * afterBattle prepares a battle that the server code reckons, Playing opens a view on it, and the
 * test taps buttons and reads what is shown. Some then change the stored result to reach other
 * states. The two tests of privacy and of awards call GvGResultInfo::Of and GvGRecordInfo::Of
 * directly. The result passes through stages before its buttons work, so tests that tap them call
 * skipStages first.
 */
#include <gmock/gmock.h>

#include "app/input/bsInputTouch.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "game/guild/GuildTaps_test.h"
#include "game/guild_battle/result/GvGRecordInfo.h"
#include "game/guild_battle/result/GvGResultInfo.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildRoster.h"
#include "server/battle/BattleRecords.h"
#include "server/guild_battle/Reckoning.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using namespace testing;
using guildTaps::isShown;
using guildTaps::store;
using server::GuildBattleRecord;

// The veteran, whose guild has won its last battle with 7000 of 9000 left.
Prepare afterBattle(std::function<void(GuildBattleRecord&)> change = [](GuildBattleRecord&) {}) {
  return guildTaps::VeteranWith([change](server::Call& call, server::Guild& guild) {
    auto& record = call.store.get<GuildBattleRecord>(guild.guild_id);
    // Side 1 is the veteran's guild and side 0 the opponents, who have lost all of their 8000.
    record.sides[0].btl_pow_max = 8'000, record.sides[0].btl_pow = 0;
    record.sides[1].btl_pow_max = 9'000, record.sides[1].btl_pow = 7'000;
    record.win_team = 1;
    using enum btl::EAggregateIndex;
    btl::SAggregate& own = record.sides[1].fighters[0].figures;
    // Nine commands are more than their goal asks and two forward commands fewer, so the records
    // can show one goal achieved and one not.
    own[ePlayerTotalDamage] = 54'321, own[ePlayerCommand] = 9, own[ePlayerCommand_Forward] = 2;
    // The change comes after the usual figures and before the reckoning, so it can override any of
    // them and still shape the result.
    change(record);
    reckon(call, record);
  });
}

bool works(Playing& game, std::string_view button) {
  return game.find(button)->get<UICommonButton>()->isEnabled();
}
void untilShown(Playing& game) {
  game.until([&] { return isShown(game, "page_guide_label"); });
}
// Presses through the stages until the buttons work. The view must be open on a battle with a
// verdict: without a contest result_title is not shown, and the wait for it would not be met.
void skipStages(Playing& game) {
  untilShown(game);
  game.press({480, 200});
  game.until([&] { return isShown(game, "result_title"); });
  for (int stage = 0; stage < 2; ++stage) game.press({480, 200}), game.frames(2);
}
// The player's own guild comes first. The names of the objects are the other way round:
// enemy_score holds the player's guild and ally_score the opponents.
std::pair<std::string, std::string> gauges(Playing& game) {
  return {game.text("enemy_score/value"), game.text("ally_score/value")};
}

TEST(GvGResult, GaugesFallThenComeVerdictAndRewardsAndOnlyThenTheButtonsWork) {
  Playing game(afterBattle());
  // With settles off the stages can be watched as they pass. It is turned on again before the last
  // tap, which has to reach the next view.
  game.settles = false;
  game.open(View::UIGvGResultView);
  untilShown(game);
  EXPECT_THAT(gauges(game), Pair("9000", "8000"));
  // The opponents fall from 8000 to 0, so at 4000 the slider stands at half. The tolerance is for
  // the frame that goes a little past it.
  game.until([&] { return std::stoi(gauges(game).second) <= 4'000; });
  EXPECT_NEAR(game.find("ally_score/guild_gage")->get<Slider>()->value(), 0.5, 0.02);
  EXPECT_FALSE(isShown(game, "result_title"));

  game.until([&] { return isShown(game, "result_title"); });
  EXPECT_THAT(gauges(game), Pair("7000", "0"));
  EXPECT_EQ(game.text("coin/value"), "0");
  game.frames(25);
  // This tap comes too early and must do nothing: the view is checked below to be the same. The
  // same tap at the end of the test opens the records.
  game.tap("btn_score");
  game.until([&] { return game.text("ticket/value") == "3"; });
  game.frames(15);
  game.look("guild_battle/result_won");
  EXPECT_EQ(game.view(), View::UIGvGResultView);
  EXPECT_EQ(game.text("coin/value"), "20");
  EXPECT_EQ(game.text("point/value"), std::to_string(store().BtlResult.btl_result->get_guild_pt));
  // Once the last stage is over, no handler may go on waiting for a tap anywhere on the screen.
  EXPECT_TRUE(bsInputTouch::Instance()->OnTap.empty());
  game.settles = true;
  game.tap("btn_score");
  EXPECT_EQ(game.view(), View::UIGvGRecordView);
}

TEST(GvGResult, MembersAndRecordsAreVisitedWithoutAskingForTheResultAgain) {
  Playing game(afterBattle(), View::UIGvGResultView);
  skipStages(game);
  // The player's own guild, in which the player is listed first.
  game.tap("enemy_score/…/btn_info");
  game.frames(15);
  game.look("guild_battle/result_members");
  EXPECT_EQ(game.text("memberinfo_00/name_value"), "ナギ");
  EXPECT_FALSE(isShown(game, "memberinfo_12"));
  game.back();
  game.tap("ally_score/…/btn_info");
  game.frames(15);
  game.look("guild_battle/result_opponents");
  game.tap("memberinfo_01/btn_detail");
  game.until([&] { return game.view() == View::UIAvatarStatusView; });
  game.settle();
  game.back();
  // On the way back the gauges stand at their final values at once; the stages are not played
  // again.
  EXPECT_THAT(gauges(game), Pair("7000", "0"));

  game.tap("btn_score");
  game.look("guild_battle/records_score");
  const bsNetResCommonBtlResult result = *store().BtlResult.btl_result;
  EXPECT_EQ(game.text("score_2/score_value"), "54321");
  // The two counts joined are 5 and 2: the nine commands are cut to their goal of 5, while the two
  // forward commands stay below theirs.
  EXPECT_EQ(game.text("goal_1/score_value") + game.text("goal_2/score_value"), "52");
  EXPECT_TRUE(isShown(game, "goal_1/achieve_on") && isShown(game, "goal_2/achieve_off"));
  game.tap("btn_mvp");
  game.look("guild_battle/records_awards");
  // Row 005 shows the sixth type of award, so this relies on the server listing best_challenger
  // last.
  EXPECT_EQ(game.text("record_mvp_005/value"),
            std::to_string(result.mg_gvg_btl_result_award.back().award_score));
  game.tap("btn_ladder");
  game.look("guild_battle/records_ladder");
  std::string marked;
  // The names of the marked rows are joined, so the comparison also fails if a second of these
  // rows is marked.
  for (const std::string row : {"record_ladder_000", "record_ladder_001", "record_ladder_002"})
    if (isShown(game, row + "/selfmarker")) marked += game.text(row + "/name_value");
  EXPECT_EQ(marked, "ナギ");
  game.back();
  EXPECT_TRUE(isShown(game, "result_title"));
  // Visits to the members, an avatar and the records have all come back without a second request.
  EXPECT_THAT(game.asked(endpoints::GuildBtl), SizeIs(1));

  game.back();
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  // Coming from the guild's home, the view does ask again.
  game.open(View::UIGvGResultView);
  EXPECT_THAT(game.asked(endpoints::GuildBtl), SizeIs(2));
}

TEST(GvGResult, AnAwardThatAllShareSaysLegiblyHowManyHoldIt) {
  // Counted by the change below while it evens out the damage, so it has its value only once the
  // game is prepared. It must outlive the change, which holds it by reference.
  std::size_t fighters = 0;
  Playing game(afterBattle([&](GuildBattleRecord& record) {
                 for (auto& side : record.sides)
                   for (auto& fighter : side.fighters)
                     fighter.figures[btl::EAggregateIndex::ePlayerTotalDamage] = 1'234'567, ++fighters;
               }),
               View::UIGvGResultView);
  skipStages(game);
  game.tap("btn_score");
  game.tap("btn_mvp");
  game.look("guild_battle/records_shared_award");
  // Row 001 is the second type, best_attacker. The number counts every holder on both sides,
  // including the one who is named.
  EXPECT_EQ(game.text("record_mvp_001/extra_value"), formatText("ぜんぶで{0}人", fighters));
}

TEST(GvGResult, HasAFormForEveryStateThatIsTold) {
  Playing game(afterBattle([](GuildBattleRecord& record) {
                 // Each side has now lost 2000, 8000 to 6000 and 9000 to 7000. Equal scores are
                 // what brings up the mark of the first command.
                 record.sides[0].btl_pow = 6'000;
                 record.win_team = server::noTeam, record.first_cmd_team = 0;
               }),
               View::UIGvGResultView);
  skipStages(game);
  game.frames(30);
  game.look("guild_battle/result_lost");
  // Team 0 gave the first command, and these are the opponents, whom ally_score shows.
  EXPECT_TRUE(isShown(game, "ally_score/firstcommand") && !isShown(game, "enemy_score/firstcommand"));
  EXPECT_FALSE(isShown(game, "glory"));

  // Goes by way of the records, since coming back from there doesn't ask for the result again and
  // the values set here stand.
  const auto showAgain = [&](std::uint8_t status, std::uint8_t result_status) {
    game.open(View::UIGvGRecordView);
    store().BtlResult.status = status, store().BtlResult.result_status = result_status;
    game.open(View::UIGvGResultView);
  };
  store().BtlResult.cpu_flag = true;
  // Finished without a contest: the gauges stay full and no verdict comes. As the enemy is played
  // by the computer, its members can't be visited.
  showAgain(1, 7);
  game.look("guild_battle/result_no_contest");
  EXPECT_FALSE(works(game, "ally_score/…/btn_info"));
  EXPECT_THAT(gauges(game), Pair("9000", "8000"));
  EXPECT_FALSE(works(game, "btn_score") || isShown(game, "result_title"));

  // Without a stored result both gauges began at 0, and the slider must still get a proper value.
  store().BtlResult.btl_result.reset();
  showAgain(1, 3);
  EXPECT_EQ(game.find("enemy_score/guild_gage")->get<Slider>()->value(), 0);
  showAgain(2, 0);
  game.look("guild_battle/result_running");
  EXPECT_TRUE(works(game, "btn_battlelog") && !works(game, "btn_score"));

  // A battle that was not held is told in a dialog, and the answer leads to the guild's home.
  showAgain(1, 2);
  game.answer(Dialog::GVG_RESULT_NOCONTESTGAME);
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
}

TEST(GvGResult, WithoutAGuildOrAResultNobodyIsLeftOnAnEmptyScreen) {
  // A player without a guild sees an empty form, and the server isn't even asked.
  Playing game(Newcomer, View::UIGvGResultView);
  game.look("guild_battle/result_none");
  EXPECT_THAT(game.asked(endpoints::GuildBtl), IsEmpty());
  EXPECT_TRUE(works(game, "btn_guildhome") && !works(game, "btn_battlelog"));

  game.open(View::UIHomeView);
  // The records have no form for a missing result, so they go back to the view before.
  game.open(View::UIGvGRecordView);
  game.until([&] { return game.view() == View::UIHomeView; });

  game.change(guildTaps::CorpsMember);
  game.open(View::UIGvGResultView);
  EXPECT_TRUE(isShown(game, "waiting"));

  // Each case starts again from the home view, so that opening the result asks the server anew.
  game.open(View::UIHomeView);
  game.failNext(endpoints::GuildBtl, {.status = eStatusCodeTable::SC_NotFoundOwnGuild});
  game.open(View::UIGvGResultView);
  EXPECT_EQ(game.dialog(), "") << "the screen itself shows that there is no result";
  EXPECT_TRUE(isShown(game, "waiting"));

  game.open(View::UIHomeView);
  // Unlike the status above, this one doesn't leave the player on the result.
  game.failNext(endpoints::GuildBtl, {.status = eStatusCodeTable::SC_LimitedGuildOperation});
  game.open(View::UIGvGResultView);
  game.until([&] { return game.view() == View::UIGuildHomeView; });
}

TEST(GvGResult, WaitsBehindTheBattleButtonForOneWhoLeftEarlyUntilItHasCome) {
  Playing game(afterBattle([](GuildBattleRecord& record) { record.sides[1].fighters[0].told = false; }),
               View::UIGuildHomeView);
  // The first request fails, so the result has still not been told. After a restart the same
  // button must lead to it again.
  game.failNext(endpoints::GuildBtl, {.status = eStatusCodeTable::SC_InternalServerError});
  guildTaps::tap(game, "btn04_m");
  game.restartLoggedIn(View::UIGuildHomeView);
  guildTaps::tap(game, "btn04_m");
  untilShown(game);
  EXPECT_EQ(game.view(), View::UIGvGResultView);
}

TEST(GvGResult, LeavesNoTapHandlerInAnyStage) {
  Playing game(afterBattle());
  // How each stage is known to have begun: the gauges by the page guide, the verdict by its title,
  // and the rewards by points that have left 0.
  const std::function<bool()> stages[] = {
      [&] { return isShown(game, "page_guide_label"); }, [&] { return isShown(game, "result_title"); },
      [&] { return isShown(game, "result_title") && game.text("point/value") != "0"; }};
  for (const auto& hasBegun : stages) {
    game.settles = false;
    game.open(View::UIGvGResultView);
    // The wait also lasts until views may change again, as the view is left in the middle of the
    // stage.
    game.until([&] { return hasBegun() && !UIBase::ViewHolder()->IsDisableChange(); });
    // There must be a handler at this point, or finding none after leaving would prove nothing.
    EXPECT_FALSE(bsInputTouch::Instance()->OnTap.empty());
    game.settles = true;
    game.open(View::UIGiftBoxView);
    EXPECT_TRUE(bsInputTouch::Instance()->OnTap.empty()) << &hasBegun - stages;
  }
}

TEST(GvGResult, OnlyALeaderMayInviteAndOnlyAnOpponent) {
  Playing game(afterBattle(), View::UIGvGResultView);
  skipStages(game);
  // Taps the second member, because the first of the player's own guild is the player.
  const auto tapMemberOf = [&](const std::string& side) {
    game.tap(side + "/…/btn_info");
    game.tap("memberinfo_01/btn_detail");
  };
  const auto offersInvitation = [&](const std::string& side) {
    tapMemberOf(side);
    game.until([&] { return game.view() == View::UIAvatarStatusView; });
    game.settle();
    const bool offers = isShown(game, "btn_solicitation");
    game.back();
    return offers;
  };
  // The refusal comes first, while no avatar has been kept yet, so that the tap really has to ask.
  game.failNext(endpoints::GuildAvatarDetail, {.status = eStatusCodeTable::SC_LimitedGuildOperation});
  tapMemberOf("ally_score");
  guildTaps::answerAll(game);
  EXPECT_EQ(game.view(), View::UIGvGResultView) << "the avatar wasn't told";

  // Side names are reversed here too: ally_score lists the opponents, who may be invited.
  EXPECT_TRUE(offersInvitation("ally_score"));
  EXPECT_FALSE(offersInvitation("enemy_score"));
  // The role is taken from all members, the player included, so the same opponent can no longer be
  // invited.
  for (gdGuildPlayer& member : store().Players) member.leader_role_type = 0;
  EXPECT_FALSE(offersInvitation("ally_score")) << "the guild has no leader";
  // Four taps make three requests: the refused one and one for each of two avatars. The last visit
  // uses what is kept.
  EXPECT_THAT(game.asked(endpoints::GuildAvatarDetail), SizeIs(3)) << "what was told once is kept";
}

TEST(GvGResult, AnAvatarIsPrivateToWhomItsOwnerHasNotOpenedIt) {
  Playing game(afterBattle(), View::UIGvGResultView);
  // True means hidden. Range 1 is open to all and 4 to nobody, while 2 and 3 are open to
  // guildmates but not to opponents.
  const struct {
    std::uint8_t open_range;
    bool toMembers, toOpponents;
  } cases[] = {{1, false, false}, {2, false, true}, {3, false, true}, {4, true, true}};
  for (const auto& [open_range, toMembers, toOpponents] : cases) {
    for (auto* players : {&store().Players, &store().BtlResult.MatchPlayers})
      for (gdGuildPlayer& player : *players) player.open_range = open_range;
    const GvGResultInfo info = GvGResultInfo::Of(store(), game.playerId());
    // This holds in range 4 as well, where everybody else is hidden.
    EXPECT_FALSE(info.Ally.Member.at(0).IsPrivate) << "the player's own";
    EXPECT_EQ(info.Ally.Member.at(1).IsPrivate, toMembers) << +open_range;
    EXPECT_EQ(info.Enemy.Member.at(1).IsPrivate, toOpponents) << +open_range;
  }
}

TEST(GvGRecords, ShowTheNearestHolderOfAnAwardAndNoCountAboveItsGoal) {
  Playing game(Newcomer);
  constexpr std::uint64_t me = 7, ours = 1, theirs = 2;
  const auto holder = [](const char* award, std::uint64_t guild_id, std::uint64_t player_id) {
    // The name is the player's id as text, so the expectations below show which holder was chosen.
    // Every score is 50 and can't influence the choice.
    return bsNetResCommonBtlResult::Award{award, 0, guild_id, player_id, std::to_string(player_id), 0, 50};
  };
  // The goal called other matches no key and is passed over, and join_aggressive is missing, so
  // its target stays 0.
  const GvGRecordInfo info = GvGRecordInfo::Of(
      {.mg_gvg_btl_result_goal = {{"join", 5, 9}, {"skill", 2, 1}, {"other", 1, 1}},
       .mg_gvg_btl_result_award = {holder("best_finisher", theirs, 20), holder("best_finisher", ours, 8),
                                   holder("best_finisher", ours, me), holder("best_healer", theirs, 20),
                                   holder("best_healer", ours, 8), holder("best_healer", ours, 9),
                                   holder("best_challenger", theirs, 21)},
       .mg_gvg_btl_result_rank = {{2, 0, ours, me, "ナギ", 34}, {1, 0, theirs, 20, "ソラ", 40}}},
      me, ours);
  const auto nobody = Field(&GvGRecordMvpInfo::NonePerson, true);
  // The player is named though listed last of three. Without them 8 comes before 20 as a
  // guildmate, and before 9 by order. An opponent who is the only holder is named too.
  EXPECT_THAT(info.Mvp, ElementsAre(FieldsAre(1, "7", true, true, 50, 3, false), nobody,
                                    FieldsAre(3, "8", false, true, 50, 3, false), nobody, nobody,
                                    FieldsAre(6, "21", false, false, 50, 1, false)));
  // The rows were given with rank 2 first and come out by rank.
  EXPECT_THAT(info.Ladder,
              ElementsAre(FieldsAre("ソラ", false, false, 40, 1), FieldsAre("ナギ", true, true, 34, 2)));
  EXPECT_THAT((std::vector{info.Score.CommandCount, info.Score.SkillCount, info.Score.FrontCommandTarget}),
              ElementsAre(5, 1, 0));
}

}  // namespace
