/*
 * Plays the guild's bulletin board by taps, typing and passing time, and checks what the screen
 * shows, what was asked of the server and which sounds are heard. The server side can be changed
 * while a game is running, which is how news from others arrives. Many tests start from BoardOf,
 * whose posts are numbered by age, so the words in a bubble tell at once which post it holds. A
 * page has twenty bubbles, 0 to 19, with the newest post in the last.
 */
#include <gmock/gmock.h>

#include "engine/sound/Mixer.h"
#include "engine/ui/Picture.h"
#include "game/guild/GuildTaps_test.h"
#include "protocol/GuildBBS.h"
#include "server/guild/GuildBoard.h"
#include "server/guild/Townspeople.h"
#include "tables/ids/Values.h"
#include "ui/list/UIListBase.h"

namespace {

using namespace guildTaps;
using PostKind = Table::eM_FixedMessageType;

std::string bubble(int index) { return formatText("guild_chat_list_{0:D6}", index); }
std::string wordsIn(Playing& game, int index) { return game.text(bubble(index) + "/label_01"); }
void waitForRefresh(Playing& game) {
  // One second more than the screen waits between two fetches; settling then lets the answer reach
  // the bubbles.
  game.pass(TimeSpan::seconds(31));
  game.settle();
}

// The veteran's board with nothing on it but "0", "1" … by the sub-leader.
Prepare BoardOf(int posts) {
  return VeteranWith([posts](server::Call& call, server::Guild& guild) {
    server::eraseBoard(call, guild);
    for (int i = 0; i < posts; ++i)
      server::writeOnBoard(call, guild, guild.members[1].player_id, PostKind::eText, std::to_string(i));
  });
}

TEST(GuildBoard, HasTheNewestOnItsFirstPageAndGivesUpAPageThatIsGone) {
  // 41 posts make two full pages and one with a single post: 21 to 40, then 1 to 20, then 0.
  Playing game(BoardOf(41), View::UIGuildBulletinBoardView);
  EXPECT_EQ(wordsIn(game, 19), "40");
  EXPECT_FALSE(isShown(game, "btn_arrow_01_l"));
  tap(game, "btn_arrow_01_r");
  EXPECT_EQ(wordsIn(game, 19), "20");
  tap(game, "btn_arrow_01_r");
  EXPECT_EQ(wordsIn(game, 0), "0");
  EXPECT_FALSE(isShown(game, bubble(1)) || isShown(game, "btn_arrow_01_r"));

  // With "0" gone, 40 posts fill just two pages, so the third no longer exists. The board falls
  // back to the second, which ends with "20" as before.
  tap(game, bubble(0) + "/btn_eraser");
  answer(game, Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM);
  EXPECT_EQ(wordsIn(game, 19), "20");
  EXPECT_FALSE(isShown(game, "btn_arrow_01_r"));
}

TEST(GuildBoard, ShowsWhoWroteWhatAndLetsAMemberEraseOnlyTheirOwn) {
  std::string former;
  Playing game(VeteranWith([&](server::Call& call, server::Guild& guild) {
                 const std::uint64_t own = call.player.player_id, gone = guild.members[3].player_id;
                 server::eraseBoard(call, guild);
                 server::writeOnBoard(call, guild, gone, PostKind::eFixedPhrase, "2");
                 // Five posts are written but only three can be shown: a stamp whose text is no
                 // number and a post of the system's type get no bubble. The rest take bubbles 0
                 // to 2, in the order of writing.
                 server::writeOnBoard(call, guild, own, PostKind::eStamp, "こわれた");
                 server::writeOnBoard(call, guild, own, PostKind::eSystemInfomation, "3");
                 server::writeOnBoard(call, guild, guild.members[1].player_id, PostKind::eStamp, "103");
                 server::writeOnBoard(
                     call, guild, own, PostKind::eText,
                     "あしたの夕なぎに、灯台の下であつまりましょう。おべんとうをわすれずに、ね！");
                 former = server::playerOf(call, gone).player_name;
                 server::moveMember(call, gone, nullptr);
                 // The veteran leads the guild at first, and a manager may erase any post. Another
                 // leader is appointed so that only the right to one's own posts remains.
                 server::appoint(call, guild, guild.members[2], EGuildLeaderRoleType::eLeader);
               }),
               View::UIGuildBulletinBoardView);
  game.look("guild_community/bubbles");
  // The author has left the guild, so the name comes from the post itself.
  EXPECT_EQ(game.text(bubble(0)), former + " 01/01 12:00 おつかれさまでした！");
  for (const int index : {0, 1}) {
    EXPECT_TRUE(game.find(bubble(index) + "/icon/ic")->get<Picture>()->texture());
    EXPECT_FALSE(isShown(game, bubble(index) + "/btn_eraser"));
  }
  EXPECT_TRUE(game.find(bubble(1) + "/stamp")->get<Picture>()->texture());
  EXPECT_TRUE(isShown(game, bubble(2) + "/btn_eraser"));
  EXPECT_FALSE(isShown(game, bubble(3)));
}

TEST(GuildBoard, ErasesThePostThatWasTappedThoughARefreshComesBetween) {
  Playing game(BoardOf(20), View::UIGuildBulletinBoardView);
  tap(game, bubble(19) + "/btn_eraser");
  // The question about "19" is open while a new post pushes it from bubble 19 to 18. Were the
  // bubble's place remembered instead of the posting number, the new post would be erased.
  game.server().change(game.playerId(), [](server::Call& call) {
    server::writeOnBoard(call, server::ownGuild(call), call.player.player_id, PostKind::eText, "あとから");
  });
  waitForRefresh(game);
  EXPECT_EQ(wordsIn(game, 19), "あとから");
  answer(game, Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM);
  // "19" has gone, and with 20 posts left "18" stands right before the new one.
  EXPECT_EQ(wordsIn(game, 18), "18");
  EXPECT_EQ(wordsIn(game, 19), "あとから");
}

TEST(GuildBoard, LetsThePlayerReadAndWriteOnUntilThereIsNews) {
  Playing game(BoardOf(30), View::UIGuildBulletinBoardView);
  const auto list = game.find("scroll/scrollview/guild")->get<UIListBase>();
  // Passes one refresh, then listens for twenty frames, since the sound may start in any of them.
  const auto chimes = [&] {
    bool heard = false;
    game.pass(TimeSpan::seconds(31));
    for (int frame = 0; frame < 20; ++frame, game.frames())
      heard |= std::ranges::count(Mixer::get().sounding(), "SE_CHAT_IN") > 0;
    return heard;
  };
  game.frames(60);
  list->SetScrollPosition(100);
  write(game, "right/input_00", "おは");
  // A refresh without news must be neither heard nor felt: the list stays where it was scrolled
  // to, and the field goes on taking letters after those already typed.
  EXPECT_FALSE(chimes());
  EXPECT_EQ(list->ScrollPosition(), 100);
  game.type("よう");
  EXPECT_EQ(game.text("right/input_00"), "おはよう");

  game.server().change(game.playerId(), [](server::Call& call) {
    const server::Guild& guild = server::ownGuild(call);
    server::writeOnBoard(call, guild, guild.members[1].player_id, PostKind::eText, "やあ");
  });
  EXPECT_TRUE(chimes());
  EXPECT_EQ(wordsIn(game, 19), "やあ");
  // The same newest post is fetched once more, and it chimes only the first time.
  EXPECT_FALSE(chimes());
}

TEST(GuildBoard, WaitsThirtySecondsAfterEachPageAndEachFailure) {
  Playing game(Veteran, View::UIGuildBulletinBoardView);
  game.look("guild_community/board");
  const auto fetchesAfter = [&](int seconds) {
    game.pass(TimeSpan::seconds(seconds));
    game.settle();
    return game.asked(endpoints::GuildBBS).size();
  };
  // The one fetch is that of the opening.
  EXPECT_EQ(fetchesAfter(20), 1u);
  tap(game, "btn_arrow_01_r");
  // 40 seconds after the opening there is still no second fetch, because turning the page at 20
  // started the wait again.
  EXPECT_EQ(fetchesAfter(20), 1u);
  game.failNext(endpoints::GuildBBS, {.status = 475});
  // 31 seconds after the turn the board asks again, and this time the server refuses.
  EXPECT_EQ(fetchesAfter(11), 2u);
  while (!game.dialog().empty()) game.frames(7), game.answer();
  EXPECT_TRUE(isShown(game, bubble(19)));
  // The failure starts a full wait too: nothing more at 20 seconds, the third fetch at 31.
  EXPECT_EQ(fetchesAfter(20), 2u);
  EXPECT_EQ(fetchesAfter(11), 3u);
}

TEST(GuildBoard, SendsTheStampThatItsCursorMarks) {
  Playing game(Veteran, View::UIGuildBulletinBoardView);
  tap(game, "right/btn_com");
  const std::string send = "ui_guild_bbs_subwin(Clone)/…/btn00_mini_00";
  EXPECT_FALSE(game.reaches(send));
  tap(game, "gift_fixed_phrase_list_002/btn_btn03_b_00");
  game.look("guild_community/phrases");
  tap(game, "ui_guild_bbs_subwin(Clone)/anchor_btn_bottom/btn_stamp");
  // A choice does not carry over to the other picker, so nothing can be sent until a stamp is
  // tapped.
  EXPECT_FALSE(game.reaches(send));

  const auto marked = [&] {
    std::vector<int> all;
    for (int i = 0; i < 21; ++i)
      if (isShown(game, formatText("gift_stamp_list_{0:D3}/…/frame", i))) all.push_back(i);
    return all;
  };
  tap(game, "gift_stamp_list_001/btn_stamp");
  game.look("guild_community/stamps");
  game.swipe({780, 300}, {0, 300});
  game.frames(40);
  ASSERT_TRUE(game.reaches("gift_stamp_list_019/btn_stamp"));
  // The marked cell may have been scrolled out of sight or still be there, but no other may carry
  // the mark, as a reused cell would if it kept its cursor.
  EXPECT_THAT(marked(), testing::IsSubsetOf({1}));
  game.swipe({780, 550}, {0, -300});
  game.frames(40);
  EXPECT_THAT(marked(), testing::ElementsAre(1));
  tap(game, send);
  EXPECT_EQ(store().GetLastGuildBBSLog()->post_message, "102");

  tap(game, "right/btn_stamp");
  // The picker begins at 63 % of the width: a tap at 64 % hits it and leaves it open, one at 62 %
  // falls beside it and closes it.
  for (const auto& [share, stays] : {std::pair(0.64f, true), {0.62f, false}}) {
    game.frames(7);
    game.press({960 * share, 680});
    EXPECT_EQ(isShown(game, "ui_guild_bbs_subwin(Clone)"), stays);
  }
  // The way home is blocked while a picker is open, so this also shows that closing it gives the
  // button back.
  tap(game, "btn00_s_01");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
}

TEST(GuildBoard, KeepsWhatIsBeingWrittenWhenTheBackKeyClosesAPicker) {
  Playing game(BoardOf(0), View::UIGuildBulletinBoardView);
  EXPECT_TRUE(isShown(game, "label_empty"));
  const std::string longest =
      "あしたの夕なぎに、灯台の下であつまりましょう。おべんとうと水とうをわすれずにね！";
  write(game, "right/input_00", longest);
  game.look("guild_community/board_writing");
  tap(game, "right/btn_stamp");
  tap(game, "ui_guild_bbs_subwin(Clone)/anchor_btn_bottom/btn_com");
  // The first back key closes only the picker, even after a switch from one to the other; the
  // second, below, leaves the board.
  game.back();
  ASSERT_EQ(game.view(), View::UIGuildBulletinBoardView);
  tap(game, "right/btn00_mini_00");
  EXPECT_EQ(wordsIn(game, 0), longest);
  EXPECT_FALSE(isShown(game, "label_empty"));
  game.back();
  EXPECT_NE(game.view(), View::UIGuildBulletinBoardView);
}

}  // namespace
