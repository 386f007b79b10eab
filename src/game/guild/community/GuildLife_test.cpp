// The long ways through the guild's screens.
#include <gmock/gmock.h>

#include "game/guild/GuildTaps_test.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Session.h"
#include "server/guild/Townspeople.h"
#include "tests/tools/Peer.h"

namespace {

using namespace guildTaps;

// Who is there, with role, post and place.
void expectTheServersGuild(Playing& game, std::source_location where = std::source_location::current()) {
  // The default argument is evaluated at the call, so a failure names the test's line and not one
  // in here.
  const testing::ScopedTrace trace(where.file_name(), static_cast<int>(where.line()), "here");
  const auto facts = [](const auto& one) {
    // The store and the server have different member types. Converting role and position to int
    // gives both the same tuple type, so that their sets can be compared, whatever the order of
    // the members.
    return std::tuple(one.player_id, int{one.leader_role_type}, one.role_no, int{one.position});
  };
  std::set<decltype(facts(gdGuildPlayer()))> stored, served;
  for (const auto& member : store().Players) stored.insert(facts(member));
  game.server().change(game.playerId(), [&](server::Call& call) {
    const server::Guild& guild = server::ownGuild(call);
    EXPECT_EQ(store().GuildId(), guild.guild_id);
    EXPECT_EQ(store().Name(), guild.name);
    for (const auto& member : guild.members) served.insert(facts(member));
  });
  EXPECT_EQ(stored, served);
  EXPECT_EQ(store().Guild.player_num, served.size());
}

void waitAMinuteAndComeHome(Playing& game) {
  tap(game, "btn02_m");
  // One second more than a minute. The notices that the tests answer next are expected on coming
  // home after it.
  game.pass(TimeSpan::seconds(61));
  tap(game, "btn00_s_01");
}

void readAll(Playing& game, int notice) {
  while (!game.dialog().empty()) answer(game, notice);
}

void say(Playing& game, std::string_view text) {
  write(game, "right/input_00", text);
  tap(game, "right/btn00_mini_00");
}

// Chooses the member in this row of a list of the settings.
void chooseMember(Playing& game, int row, int question, int done) {
  tap(game, rowOf(row) + "/btn01_s");
  answer(game, {question, {nameIn(game, row)}});
  // Compared while the closing notice is still to be answered: the store has to hold the change by
  // then, not only after the next visit to the home.
  expectTheServersGuild(game);
  answer(game, done);
  tap(game, "btn00_s_01");
}

TEST(GuildLife, AloneFromTheCorpsIntoAGuildAndOntoItsBoard) {
  Playing game(CorpsMember, View::UIGuildHomeView);
  const auto openWanted = [&] {
    fromMenu(game, 5);
    choose(game, "style_00", 2);
    tap(game, "btn00_m");
    tap(game, "btn_arrow_r_02");
    EXPECT_EQ(game.text("page/label_num_01"), "2");
    // One that has room, and takes a beginner.
    const auto& ids = store().SearchGuildIds;
    // The first 20 ids belong to page 1, so the search starts at the first id of page 2. It needs
    // more than 20 results, with a fitting guild among them.
    const auto wanted = std::find_if(ids.begin() + 20, ids.end(), [](std::uint64_t id) {
      const gdGuild& guild = *store().GetSearchGuild(id);
      return guild.player_num < 13 && guild.policy != EGuildPolicy::eHeavy;
    });
    // Rows count from 0 on each page: a guild at index 23 of the ids is row 23 - 20 = 3,
    // guild_search_list_003.
    tap(game, formatText("guild_search_list_{0:D3}", wanted - ids.begin() - 20));
    tap(game, "btn00_s_00");
    return store().GetSearchGuild(*wanted)->name;
  };
  const auto ask = [&] {
    const std::string name = openWanted();
    answer(game, {Dialog::GUILD_SEARCH_GUILD_APPROVAL_CONFIRM, {name}});
    answer(game, Dialog::GUILD_SEARCH_GUILD_APPROVAL_JOINED);
    return name;
  };
  // Asks, takes the request back, and asks again. The call in the middle has to come upon the same
  // guild, which it does because the same search picks the first fitting one; only there does the
  // tap offer to cancel.
  ask();
  openWanted();
  answer(game, Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL);
  answer(game, Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL_SUCCESS);
  const std::string name = ask();
  // Asking alone moves nobody: the player is still in the corps until the approval is noticed at
  // home.
  EXPECT_TRUE(store().IsEclecticCorps());
  waitAMinuteAndComeHome(game);
  answer(game, {Dialog::GUILD_NOTICE_APPROVAL, {name}});
  expectTheServersGuild(game);

  tap(game, "comment_btn/btn01_s");
  // The square brackets are typed on purpose: the board has to show them as wide ones, as the
  // check after the deletion expects.
  say(game, "はじめまして[b]");
  EXPECT_EQ(game.text("right/label_num_01"), "0");
  for (const auto& [picker, entry] : {std::pair("btn_com", "gift_fixed_phrase_list_000/btn_btn03_b_00"),
                                      {"btn_stamp", "gift_stamp_list_005/btn_stamp"}}) {
    tap(game, std::string("right/") + picker);
    tap(game, entry);
    tap(game, "ui_guild_bbs_subwin(Clone)/…/btn00_mini_00");
  }
  game.look("guild_community/board_written");
  EXPECT_EQ(game.text("guild_chat_list_000018/label_01"), "よろしくおねがいします！");
  tap(game, "guild_chat_list_000018/btn_eraser");
  answer(game, Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM);
  game.pass(TimeSpan::seconds(31));
  game.settle();
  // The row of the deleted phrase is now taken by the message written before it, so the same path
  // finds another text.
  EXPECT_EQ(game.text("guild_chat_list_000018/label_01"), "はじめまして［b］");
  EXPECT_EQ(store().GetLastGuildBBSLog()->post_message, "106");
}

// It begins where the way above has ended, in a guild of the town.
TEST(GuildLife, AloneFromFoundingAGuildToLeavingIt) {
  Playing game(
      [](server::Call& call) {
        Newcomer(call);
        const auto guilds = server::allGuilds(call, server::Guild::firstClass);
        // Needs a guild of firstClass that has room, as the iterator found is used directly.
        server::moveMember(call, call.player.player_id,
                           *std::ranges::find_if(guilds, &server::Guild::hasRoom));
      },
      View::UIGuildHomeView);
  fromMenu(game, 10);
  tap(game, "subwin_00/btn_ok");
  write(game, "input_00", "ともしび");
  choose(game, "style_00", 1);
  tap(game, "btn00_s_00");
  // The player is already in a guild, so founding one asks about leaving it. After No the form has
  // to be as it was, so that the same button asks again.
  answer(game, Dialog::GUILD_SEARCH_GUILD_WITHDRAWAL_CONFIRM, Playing::No);
  tap(game, "btn00_s_00");
  answer(game, Dialog::GUILD_SEARCH_GUILD_WITHDRAWAL_CONFIRM);
  answer(game, Dialog::GUILD_NEW_CREATE_GUILD_CREATE);
  expectTheServersGuild(game);
  waitAMinuteAndComeHome(game);
  answer(game, Dialog::GUILD_NOTICE_JOIN);
  // One notice is expected for certain; this takes however many follow, even none.
  readAll(game, Dialog::GUILD_NOTICE_JOIN);

  fromMenu(game, 15);
  tap(game, rowOf(0));
  tap(game, "btn_three/btn_01");
  answer(game, Dialog::GUILD_PLAYER_REQUEST_APPROVAL_CONFIRM);
  expectTheServersGuild(game);
  answer(game, Dialog::GUILD_PLAYER_REQUEST_APPROVAL);
  // Row 0 again: the approved request has to be off the list by now, so that this tap meets the
  // next one.
  tap(game, rowOf(0));
  tap(game, "btn_three/btn_00");
  answer(game, Dialog::GUILD_PLAYER_REQUEST_DENIAL_CONFIRM);
  answer(game, Dialog::GUILD_PLAYER_REQUEST_DENIAL);
  EXPECT_EQ(game.text("guild_01"), "4 件");
  tap(game, "btn00_s_01");

  fromMenu(game, 11);
  choose(game, "style_00", 2);
  tap(game, "btn00_m");
  tap(game, "btn_arrow_r_00");
  tap(game, rowOf(0));
  tap(game, "btn_three/btn_01");
  answer(game, Dialog::GUILD_PLAYER_INVITE_CONFIRM);
  answer(game, {Dialog::GUILD_PLAYER_INVITE, {nameIn(game, 0)}});
  game.pass(TimeSpan::seconds(61));
  tap(game, "btn00_s_01");
  // Stops the test here if it fails, since the steps below index Players[1] and Players[2].
  ASSERT_EQ(store().Players.size(), 3u);

  fromMenu(game, 9);
  tap(game, rowOf(1) + "/btn01_s");
  tap(game, "guild_position_list_000/btn01_s");
  answer(game, Dialog::GUILD_POST_ASSIGN_DESIGNATION);
  tap(game, "btn00_s_01");
  expectTheServersGuild(game);
  EXPECT_EQ(store().Players[1].role_no, 1u);

  fromMenu(game, 8);
  tap(game, rowOf(2) + "/btn01_s");
  answer(game, Dialog::GUILD_MEMBER_VANGUARD_CONFIRM);
  answer(game, Dialog::GUILD_MEMBER_VANGUARD_CANCEL);
  tap(game, "btn00_s_01");
  expectTheServersGuild(game);
  // The member was in the van before, so the tap takes them out and two of the three are left.
  EXPECT_EQ(store().GetGuildVanGuardNum(), 2u);

  // The heir has to be one who still comes.
  const int heir = store().Players[1].last_login_date < store().Players[2].last_login_date;
  fromMenu(game, 16);
  tap(game, "btn00_s_02");
  // The list leaves out the leader, so row 0 is Players[1] and row 1 is Players[2]. heir is a
  // comparison turned into a number: if Players[1] logged in earlier than Players[2], it is 1 and
  // picks Players[2]; otherwise it is 0 and picks Players[1].
  chooseMember(game, heir, Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION_CONFIRM,
               Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION);
  // A copy, not the pointer: the store changes with the expulsion and the new leader, and the id
  // is needed after both.
  const gdGuildPlayer sub = *store().GetSubLeader();
  tap(game, "btn00_s_04");
  // Picks the one who isn't sub-leader. If row 0 shows the sub-leader's name, the comparison gives
  // 1 and row 1 is expelled; otherwise it gives 0 and row 0 is.
  chooseMember(game, nameIn(game, 0) == sub.player_name, Dialog::GUILD_OPTION_MEMBER_EXPULSION_CONFIRM,
               Dialog::GUILD_OPTION_MEMBER_EXPULSION);
  tap(game, "input_00");
  // Moves behind the old name, so that typing adds to it: ともしび and 組 make ともしび組.
  game.key("End");
  game.type("組");
  tap(game, "btn00_s_01");
  expectTheServersGuild(game);
  EXPECT_EQ(store().Name(), "ともしび組");

  fromMenu(game, 16);
  tap(game, "btn00_s_03");
  // After the expulsion two members are left, and without the leader row 0 can only be the
  // sub-leader.
  chooseMember(game, 0, Dialog::GUILD_OPTION_LEADER_CHANGE_CONFIRM, Dialog::GUILD_OPTION_LEADER_CHANGE);
  game.until([&] { return game.view() == View::UIGuildHomeView; });
  game.settle();
  EXPECT_TRUE(store().IsGuildLeader(sub.player_id));
  fromMenu(game, 10);
  tap(game, "subwin_02/btn_ok");
  answer(game, Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL_CONFIRM);
  answer(game, {Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL, {"ともしび組"}});
  // A guild id of 0 means that the player is in no guild.
  EXPECT_EQ(store().GuildId(), 0u);
  game.checkStore();
}

TEST(GuildLife, TwoPlayersMeetWriteToEachOtherAndPart) {
  Playing game(Newcomer);
  game.server().change(game.server().addPlayer("other", "ソラ"), Newcomer);
  // The second player has no screens and talks to the server by requests alone, so what they do
  // reaches the game only through the server.
  Peer other(game.server().address(), "other");
  other.ask<netSeqAuth>();
  other.ask<netSeqGuildCreate>(
      {"あさやけ", EGuildAutoAuthFlg::eAuto, ETimeGrp::eGroup1, EGuildPolicy::eLight});
  const std::uint64_t guild = other.ask<netSeqGuildHome>().body.mg_gvg_guild->guild_id;
  other.ask<netSeqGuildInvite>({guild, game.playerId()});

  // Opened only now, so that the invitation is already waiting when the home first loads.
  game.open(View::UIGuildHomeView);
  answer(game, {Dialog::GUILD_NOTICE_INVITE, {"あさやけ"}});
  fromMenu(game, 8);
  tap(game, "guild_guild_list_000");
  tap(game, "btn00_s_01");
  answer(game, {Dialog::GUILD_SEARCH_GUILD_JOINED, {"あさやけ"}});
  expectTheServersGuild(game);

  tap(game, "comment_btn/btn01_s");
  game.look("guild_community/board_empty");
  say(game, "さそってくれて、ありがとう");
  const auto board = other.ask<netSeqGuildBBS>({guild}).body;
  // Has to stop the test on failure, because front() needs an entry.
  ASSERT_EQ(board.mg_gvg_bbs_log->size(), 1u);
  EXPECT_EQ(board.mg_gvg_bbs_log->front().post_message, "さそってくれて、ありがとう");
  other.ask<netSeqGuildBBSPost>({guild, 2, 0, "ようこそ", board.latest_up_date});
  // Nothing is tapped here: the open board has to fetch the other's message by itself within these
  // 31 seconds.
  game.pass(TimeSpan::seconds(31));
  game.settle();
  EXPECT_EQ(game.text("guild_chat_list_000001/label_00"), "ソラ");
  EXPECT_EQ(game.text("guild_chat_list_000001/label_01"), "ようこそ");

  other.ask<netSeqGuildRemove>({guild, game.playerId()});
  game.pass(TimeSpan::seconds(31));
  game.settle();
  // The board may still be shown, with a dialog to answer, or the game may have gone home already.
  // Either way it has to end at the home, where the notice of the expulsion follows.
  if (game.view() == View::UIGuildBulletinBoardView) game.answer();
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  answer(game, {Dialog::GUILD_NOTICE_EXPULSION, {"あさやけ"}});
  EXPECT_EQ(game.text("guildname"), "ギルドに入っていない");
}

}  // namespace
