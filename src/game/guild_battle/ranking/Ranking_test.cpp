/*
 * Tests the ranking of the guilds and the list of rewards that is reached from it. The ranking is
 * checked for its rows, for the choice of another ranking and for refused requests, after which
 * the button and the rows must still belong together. The rewards are checked with the game's own
 * table and then with rows written by the test, which bring shared headings and rewards that no
 * table knows.
 */
#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "engine/ui/Picture.h"
#include "game/guild/GuildTaps_test.h"
#include "protocol/Guild.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/M_GVGClassReward.h"
#include "ui/common/RewardCategory.h"
#include "ui/common/cmnUtilities.h"
#include "ui/dialog/UIModalBase.h"

namespace {

using guildTaps::answer;
using guildTaps::answerAll;
using guildTaps::tap;
using testing::HasSubstr;

// The kind is the entry's number in the sort dialog, padded to two digits: 2 taps btn_btn03_02,
// the ranking of class A.
void pickRanking(Playing& game, int kind) {
  tap(game, "btn_sort_00");
  tap(game, formatText("btn_btn03_{0:D2}", kind));
}

TEST(GuildRanking, ListsTheOwnClassByPlacesAndLeadsToEachGuild) {
  Playing game(Veteran, View::UIGuildRankingView);
  game.look("guild_battle/ranking");
  const gdGuild own = gdUserData::Guild().Guild;
  EXPECT_EQ(game.text("anchor_btn_top/subwin/label_num_00"), std::to_string(own.class_rank));
  // Of the three markers the one for the guild's prediction is shown: 1 is up, 2 is unchanged and
  // 3 is down.
  EXPECT_EQ(game.find("rank_draw")->isActiveInTree(), own.prediction == 2);
  EXPECT_EQ(game.find("rank_up")->isActiveInTree(), own.prediction == 1);
  EXPECT_EQ(game.find("rank_down")->isActiveInTree(), own.prediction == 3);
  for (std::uint64_t place = 1; place <= 5; ++place) {
    // Rows are counted from 0 and places from 1, so place 5 stands in row 004.
    const std::string row = formatText("guild_ranking_list_{0:D3}", place - 1);
    EXPECT_EQ(game.text(row + "/label_num_00"), std::to_string(place));
    EXPECT_EQ(game.find(row + "/you_guild")->isActiveInTree(), place == own.class_rank);
  }

  // Read before the tap, as the row is gone once the guild's own screen is open.
  const std::string second = game.text("guild_ranking_list_001/label_01");
  tap(game, "guild_ranking_list_001/btn01_s");
  EXPECT_EQ(game.text("label_guildname"), second);
}

TEST(GuildRanking, ItsButtonNamesTheRankingWhoseRowsAreShown) {
  Playing game(Veteran, View::UIGuildRankingView);
  tap(game, "btn_sort_00");
  game.look("guild_battle/ranking_choice");
  game.back();
  // Still the one request from opening the view: closing the dialog without a choice asks for
  // nothing.
  EXPECT_EQ(game.asked(endpoints::GuildRanking).size(), 1u);

  // Pairs the dialog's entry with the class that its rows must have. The two run against each
  // other, from entry 2 with class 6 down to entry 6 with class 2.
  for (const auto& [kind, gvg_class_id] : {std::pair(2, 6), {3, 5}, {4, 4}, {5, 3}, {6, 2}}) {
    pickRanking(game, kind);
    EXPECT_EQ(gdUserData::Guild().Ranking.at(0).gvg_class_id, gvg_class_id);
  }
  const std::string first = game.text("guild_ranking_list_000/label_01");
  // Class E is listed when the request for class A is refused. The button, which had already
  // changed to A, must go back to E, and the rows of E must still be there.
  game.failNext(endpoints::GuildRanking, {.status = eStatusCodeTable::SC_LimitedGuildOperation});
  pickRanking(game, 2);
  answerAll(game);
  EXPECT_EQ(game.text("btn_sort_00"), "Eクラスの順位");
  EXPECT_EQ(game.text("guild_ranking_list_000/label_01"), first);

  // This refusal ends differently from the one above: after its message the player is taken to the
  // guild's home. The request also shows that entry 1 of the dialog is sent as ranking type 2, so
  // the two numberings are not the same.
  game.failNext(endpoints::GuildRanking, {.status = eStatusCodeTable::SC_ClosedRanking});
  pickRanking(game, 1);
  EXPECT_THAT(game.asked(endpoints::GuildRanking).back(), HasSubstr(R"("ranking_type":2)"));
  EXPECT_THAT(game.dialog(), HasSubstr("まだ、順位が決まっていません"));
  answerAll(game);
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
}

TEST(GuildRewards, KeepTheTabForAnotherClassAndTheClassForAnotherTab) {
  Playing game(Veteran, View::UIGuildRankingView);
  tap(game, "btn00_s_02");
  game.look("guild_battle/rewards");
  EXPECT_EQ(game.text("btn_sort_00"), "Eクラス");
  EXPECT_EQ(game.text("guild_reward_title_000"), "はじめてEクラスに上がった報酬");

  tap(game, "btn_tab_01");
  tap(game, "btn_sort_00");
  game.look("guild_battle/class_choice");
  // The two entries that are no class have no rewards of their own and are hidden here.
  EXPECT_FALSE(game.reaches("btn_btn03_00") || game.reaches("btn_btn03_01"));
  // The class changes to A while the tab of the battles stays; then the tab changes while class A
  // stays.
  tap(game, "btn_btn03_02");
  game.look("guild_battle/rewards_of_battles");
  EXPECT_EQ(game.text("guild_reward_title_000"), "出場した報酬");
  EXPECT_EQ(game.text("guild_reward_title_002"), "勝った報酬");
  tap(game, "btn_tab_00");
  game.look("guild_battle/rewards_of_promotion");
  EXPECT_EQ(game.text("guild_reward_title_000"), "はじめてAクラスに上がった報酬");
  const auto plan = game.find("guild_reward_list_003/icon/ic")->get<Picture>()->texture();
  // Compared by pixels, as the expected picture is created separately and is another object.
  EXPECT_TRUE(plan->read().pixels ==
              cmnUtilities::CreateResource(Table::resourceId("icon_i10000"))->read().pixels);
  tap(game, "guild_reward_list_002");
  EXPECT_NE(game.dialog(), "");
}

TEST(GuildRewards, ShareHeadingsWithTheirNeighboursAndBearWhatTheTablesLack) {
  using namespace RewardCategory;
  Playing game(Veteran, View::UIGuildHomeView);
  auto& table = gdTable::Instance()->GVGClassReward;
  // Puts a row without class or reward under each id in the table, so that the lists show only
  // what is added below.
  for (const auto* row : table.GetList()) table.AddParam({row->gvg_class_reward_id});  // of no class
  // Adds a reward for places in class 2 under the next free id, which keeps the rewards in the
  // order of the calls.
  const auto add = [&](std::uint32_t first, std::uint32_t last, std::uint8_t type, std::uint32_t value) {
    table.AddParam({static_cast<std::uint16_t>(table.KeyMax() + 1), 2,
                    Table::eM_GVGClassRewardRewardType::eRankReward, first, last, type, value, 1});
  };
  // The first two share their places and so one heading. The fourth is for place 1 again but
  // stands apart from them, so it gets a heading of its own. Equipment 65000 and post 99 are not
  // in the tables, and an end at 999 is shown as the last place.
  add(1, 1, RC_Equip, 65'000);
  add(1, 1, RC_Post, 2);
  add(2, 3, RC_Character, 1);
  add(1, 1, RC_Post, 99);
  add(4, 999, RC_Post, 2);
  game.open(View::UIGuildRewardView);

  // Headings and rewards are counted in one sequence: heading 0 with rewards 1 and 2, heading 3
  // with 4, heading 5 with 6, heading 7 with 8.
  const std::pair<int, const char*> headings[] = {
      {0, "1位の報酬"}, {3, "2位から3位の報酬"}, {5, "1位の報酬"}, {7, "4位から最下位の報酬"}};
  for (const auto& [line, text] : headings)
    EXPECT_EQ(game.text(formatText("guild_reward_title_{0:D3}", line)), text);
  // A reward unknown to the tables keeps its line, with neither name nor picture, and tapping it
  // opens no dialog.
  const std::pair<int, std::string> rewards[] = {
      {1, ""}, {2, "たてがかり"}, {4, GetName(RC_Character, 1, 0)}, {6, ""}};
  for (const auto& [line, name] : rewards) {
    const std::string row = formatText("guild_reward_list_{0:D3}", line);
    EXPECT_EQ(game.text(row + "/label_01"), name);
    EXPECT_EQ(bool(game.find(row + "/icon/ic")->get<Picture>()->texture()), !name.empty());
    if (game.reaches(row)) tap(game, row);
    EXPECT_EQ(game.dialog(), "");
  }
  tap(game, "btn_tab_01");
  // No reward for battles is left in this class, so the other tab is empty.
  EXPECT_EQ(game.text("scrollview/guild"), "");
}

}  // namespace
