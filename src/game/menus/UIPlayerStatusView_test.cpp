/*
 * Checks the player's status page against a test server: its tabs, the rank's progress, the change
 * of name and the settings sent on leaving. Most tests prepare the player on the server with
 * game.change and then open the page, since its texts are read when a part is shown. Others write
 * to the game's own store or change the server behind the game's back, to tell apart what is asked
 * for anew and what is already held. The recorded requests then prove what was sent, and how
 * often.
 */
#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "engine/touch/TextInput.h"
#include "engine/touch/TextService.h"
#include "protocol/Account.h"
#include "protocol/Guild.h"
#include "server/Call.h"
#include "server/account/PlayRecord.h"
#include "server/guild/Guilds.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Rank.h"
#include "tests/tools/Playing.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Types the name and confirms the input. A message that follows, of success or failure, is left
// for the caller to look at and answer.
void rename(Playing& game, const std::string& name) {
  game.tap("main_window/bg");
  game.find("DialogHolder/…/input")->get<TextInput>()->setText(name);
  game.answer();
}

// Opens the list and taps an entry counted from 0, so item 2 stands for the value 3.
void pick(Playing& game, const std::string& list, int item) {
  game.tap(list + "/btn_pull_00");
  game.look("menus/status_" + list);
  // The name is tested first, so children that aren't entries don't lower the count. Running out
  // of entries fails the test.
  for (const auto& row : game.find("popup list")->children())
    if (row->name() == "item" && item-- == 0) return game.tap(row.get());
  game.fail("the list is too short");
}

TEST(PlayerStatus, ShowsThePurseAndTheId) {
  Playing game(Veteran);
  game.change([](server::Call& call) {
    auto& status = call.player.u_status;
    call.player.player_name = "十文字あるながい名前";
    status.dovin = 999'999'999, status.rovar_coin = 54'321, status.card_ticket = 300;
    status.player_exp += 3'500;
    status.free_dia = 9'000, status.dia = 65'535;
  });
  game.open(View::UIPlayerStatusView);
  game.look("menus/status_guild");
  game.tap("btn_syoji");
  game.look("menus/status_purse");
  EXPECT_EQ(game.text("tab_syoji"),
            "999,999,999 ドヴィン 54,321 コイン 300 カードチケット "
            "74,535 ダイヤ（合計） 9,000 もらったぶん 65,535 買ったぶん");
  game.tap("btn_player_id");
  game.look("menus/status_id");
  game.tap("btn00_mini");
  game.answer(Dialog::PLAYERSTATUS_CLIPBOARD_COPY);
  EXPECT_EQ(TextService::get().clipboard(), std::to_string(gdUserData::General().PublicID));
}

TEST(PlayerStatus, KeepsTheRanksProgressWithinItsBounds) {
  Playing game(Newcomer);
  // Progress within rank 10 runs from that rank's total_exp over the need_exp of rank 11. The
  // cases are 7 points into it, one point below its start, one point past its end, and a rank
  // beyond the top. The bar must stay between 0 and 1, and the number left between 0 and the full
  // need.
  const std::uint64_t start = gdTable::Instance()->Rank.Item(10)->total_exp;
  const std::uint32_t need = gdTable::Instance()->Rank.Item(11)->need_exp;
  const struct {
    std::uint32_t rank;
    std::uint64_t exp;
    float bar;
    std::string left;
  } cases[] = {{10, start + 7, 7.f / need, std::to_string(need - 7)},
               {10, start - 1, 0, std::to_string(need)},
               {10, start + need + 1, 1, "0"},
               {999, 0, 1, "－－－－－－"}};
  for (const auto& one : cases) {
    game.change([&](server::Call& call) {
      call.player.u_status.player_rank = one.rank;
      call.player.u_status.player_exp = one.exp;
    });
    game.open(View::UIPlayerStatusView);
    EXPECT_FLOAT_EQ(game.find("main_window/exp")->get<Slider>()->value(), one.bar);
    EXPECT_EQ(game.text("main_window/label_num_00"), one.left);
    game.back();
  }
}

TEST(PlayerStatus, TurnsThePagesOfThePlayRecord) {
  Playing game(Newcomer);
  game.change([](server::Call& call) {
    auto& play = call.own<server::PlayRecord>().u_play_main;
    play.in_date = DateTime::of(2017, 3, 5, 9, 7);
    // The damage is the largest value that 32 unsigned bits hold, so the longest number of that
    // width is shown too.
    play.mission_play = 1234, play.mission_clear = 987, play.mission_max_dmg = 4'294'967'295;
    play.gvg_rank_1 = 12, play.gvg_best_healer = 5;
  });
  // Set in the game's store, which is where the tab reads it, and before the tab is first shown.
  gdUserData::General().Login.cnt = 365;
  game.open(View::UIPlayerStatusView);
  game.tap("btn_playdata");
  game.look("menus/status_play_1");
  EXPECT_THAT(game.text("data1"), HasSubstr("2017 年 03 月 05 日 09 時 07 分 365 ログイン"));
  EXPECT_FALSE(game.reaches("btn_arrow_l"));
  game.tap("btn_arrow_r");
  game.look("menus/status_play_2");
  EXPECT_THAT(game.text("data2"), HasSubstr("1234 出かけた回数 987 クリアした回数"));
  // Dragging to the left must turn one page forward, just as the right arrow does.
  game.drag("data2", {-500, 0});
  game.look("menus/status_play_3");
  EXPECT_THAT(game.text("data3"), HasSubstr("12 1位"));
  game.tap("btn_arrow_r");
  game.look("menus/status_play_4");
  EXPECT_THAT(game.text("data4"), HasSubstr("5 いやし名人"));
  EXPECT_FALSE(game.reaches("btn_arrow_r"));

  // Going to another tab and back must keep the fourth page, and the arrows must go on from there.
  game.tap("btn_guild");
  game.tap("btn_playdata");
  EXPECT_TRUE(game.reaches("data4"));
  game.tap("btn_arrow_l");
  EXPECT_TRUE(game.reaches("data3"));
}

TEST(PlayerStatus, NamesThePostOrThatThereIsNone) {
  Playing game(Newcomer, View::UIPlayerStatusView);
  EXPECT_THAT(game.text("tab_guild"), HasSubstr("ギルドに入っていません ギルド － 役職"));
  bsNetResCommonGuild guild;
  guild.guild_id = 7, guild.name = "[b]ともしび団";
  bsNetResCommonGuildPlayer member;
  member.player_id = game.playerId();
  // Role 1 leads to a row with a name, while role 2 points to a gvg_role_id that is expected to
  // have none. Below, role_no 0 means no post and 3 is missing from this list, so three of the
  // four cases show a hyphen.
  const std::vector<bsNetResCommonGuildRole> posts{{.role_no = 1, .gvg_role_id = 2},
                                                   {.role_no = 2, .gvg_role_id = 99}};
  for (const auto& [role_no, name] : {std::pair{1, "たてがかり"}, {0, "－"}, {2, "－"}, {3, "－"}}) {
    // The page is left and opened again for each case, because the post's name is written only
    // when the tab awakes.
    game.back();
    member.role_no = role_no;
    gdUserData::Guild().Set(guild, std::vector{member}, posts);
    game.tap("status_btn");
    EXPECT_THAT(game.text("tab_guild"), HasSubstr("ともしび団 ギルド " + std::string(name) + " 役職"));
  }
  // The single request dates from the first opening, when no guild was held. Later the store lists
  // the player as a member, so four more openings ask nothing.
  EXPECT_EQ(game.asked(endpoints::GuildHome).size(), 1u);
}

TEST(PlayerStatus, ShowsTheGuildOfTheServerAndLeavesItsNoticesForTheGuildHome) {
  Playing game(Veteran, View::UIOptionView);
  game.change([](server::Call& call) {
    call.player.u_avatar[0].u_skillblock_position = {{1, 101}, {1, 109, 0, 1}};
    notify(call, call.player.player_id, EGuildPlayerNotice::ePromotion, "");
  });
  game.tap("status_btn");
  EXPECT_THAT(game.text("tab_guild"), HasSubstr("なぎさのランタンこぎ手組 ギルド たてがかり 役職"));
  const gdUserDataGuild& guild = gdUserData::Guild();
  EXPECT_EQ(guild.Players.size(), 12u);
  // Opening the status page brings in the guild with its notice, which must still be there
  // afterwards.
  EXPECT_EQ(guild.Notice.size(), 1u);
  // The power that the server gives for the leader must match what the game works out itself for
  // avatar 1, with the skill blocks placed above.
  EXPECT_EQ(static_cast<int>(guild.GetLeader()->avatar_info.btl_power),
            gdUserData::Avatar().GetAvatar(1)->getAdjusted_battle_power(false));
}

TEST(PlayerStatus, NamesTheGuildThatHasTakenThePlayerSinceTheLastLook) {
  Playing game(Newcomer, View::UIPlayerStatusView);
  game.back();
  std::string name;
  game.server().change(game.playerId(), [&](server::Call& call) {  // the game isn't told
    server::Guild* guild = server::allGuilds(call, 1).at(0);
    server::moveMember(call, call.player.player_id, guild);
    name = guild->name;
  });
  // The store still holds no guild, and that alone makes the page ask the server again and learn
  // the name.
  game.tap("status_btn");
  EXPECT_THAT(game.text("tab_guild"), HasSubstr(name + " ギルド"));
}

TEST(PlayerStatus, SendsTheSettingsThatDifferWhenItIsLeft) {
  Playing game(Newcomer);
  // Both values lie outside their lists, so the first visit alone corrects them to 1 and 4 and
  // sends them on leaving.
  game.change(
      [](server::Call& call) { call.player.u_status.time_grp = 0, call.player.u_status.open_range = 9; });
  game.open(View::UIPlayerStatusView);
  game.back();
  game.tap("status_btn");
  pick(game, "style_01", 2);
  // The second visit ends on the value it began with, so only the first visit's request is found
  // below.
  pick(game, "style_01", 0);
  game.back();
  EXPECT_THAT(game.asked(endpoints::PlayerStatus), ElementsAre(HasSubstr(R"("time_grp":1,"open_range":4)")));

  game.tap("status_btn");
  pick(game, "style_02", 1);
  game.back();
  EXPECT_EQ(gdUserData::General().AvatarRange(), 2);
  game.checkStore();

  game.tap("status_btn");
  // The pick is stored at once, but the status that comes with the rename still has the old time
  // group. On leaving, the list's position must win, giving 3 in the game and on the server.
  pick(game, "style_01", 2);
  game.pass(TimeSpan::days(1));
  rename(game, "ミオ");  // by which the new day is noticed, and the status comes anew
  game.answer();
  game.back();
  EXPECT_EQ(gdUserData::General().TimeGroup(), 3);
  game.checkStore();
}

TEST(PlayerStatus, StaysWhenTheBackKeyClosesAnOpenList) {
  Playing game(Newcomer, View::UIPlayerStatusView);
  game.tap("style_01/btn_pull_00");
  ASSERT_TRUE(game.find("popup list"));
  // The first step back may close only the list. After a pick has closed it, as below, the same
  // key leaves the page.
  game.back();
  EXPECT_FALSE(game.find("popup list"));
  EXPECT_EQ(game.view(), View::UIPlayerStatusView);

  pick(game, "style_01", 2);
  game.back();
  EXPECT_EQ(game.view(), View::UIOptionView);
}

TEST(PlayerStatus, SendsANewNameOnce) {
  Playing game(Newcomer, View::UIPlayerStatusView);
  game.tap("main_window/bg");
  game.look("menus/rename");
  game.answer(Playing::No);
  // This is the name the newcomer already has, so neither the cancelled input nor this one may
  // reach the server.
  rename(game, "ナギ");
  EXPECT_THAT(game.asked(endpoints::PlayerName), IsEmpty());

  // After a refusal and its message, the label must still show the old name.
  game.failNext(endpoints::PlayerName, {.status = 434});
  rename(game, "だめ");
  game.answer();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.text("bg/label_avater_name"), "ナギ");

  rename(game, "ミオ");
  game.look("menus/renamed");
  EXPECT_THAT(game.dialog(), HasSubstr("「ミオ」"));
  game.answer();
  EXPECT_EQ(game.text("bg/label_avater_name"), "ミオ");
  // The refused and the accepted name make two requests; the cancelled and the unchanged one made
  // none.
  EXPECT_EQ(game.asked(endpoints::PlayerName).size(), 2u);
  // After a restart the name has to come from the server, which shows that it was kept there.
  game.restartLoggedIn(View::UIPlayerStatusView);
  EXPECT_EQ(game.text("bg/label_avater_name"), "ミオ");
}

TEST(PlayerStatus, GoesBackWhenARequestFailsWhileItFadesIn) {
  Playing game(Newcomer, View::UIOptionView);
  // In the second round the play record succeeds and the guild's request fails. The last path
  // asked for shows that nothing further was requested after the failure.
  for (const Endpoint* endpoint : {&endpoints::PlayerPlay, &endpoints::GuildHome}) {
    game.failNext(*endpoint, {.status = 443});  // has no dialog, which would outlast the fade
    game.tap("status_btn");
    EXPECT_EQ(game.asked().back().path, endpoint->path);
    EXPECT_EQ(game.view(), View::UIOptionView);
  }
}

}  // namespace
