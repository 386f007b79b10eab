/*
 * Plays guild battles through the client's own screens against a test server, so that screens,
 * store and server are checked together. The first test follows one battle from the choice of
 * avatar and card to the gifts, taking numbers from the result screen and looking for them again
 * in the store and the gift box. The second closes a guild's term on the server and checks what
 * the guild's home and the ranking then show. Both lean on the order of the screens, as each step
 * starts where the last one ended.
 */
#include <gmock/gmock.h>

#include "data/gdGiftBox.h"
#include "game/Screens.h"
#include "game/guild/GuildTaps_test.h"
#include "game/tutorial/TutorialProgress.h"
#include "protocol/GuildBattle.h"
#include "server/guild_battle/GuildRooms.h"
#include "server/guild_battle/Terms.h"
#include "server/items/GiftBoxAnswers.h"
#include "tables/ids/eIdTutorial.h"
#include "tests/tools/Online.h"

namespace {

using namespace testing;
using guildTaps::isShown;
using guildTaps::store;
using guildTaps::tap;

// The veteran before their first guild battle, with two others in the guild.
void Untried(server::Call& call) {
  // The veteran's data has to be there first, since all the lines below cut something away from
  // it.
  Veteran(call);
  server::Guild& guild = server::ownGuild(call);
  guild.members.resize(3);
  call.store.erase<server::GuildTerm>(guild.guild_id);
  call.store.erase<server::GuildBattleRecord>(guild.guild_id);
  call.own<server::GiftBox>().u_box.clear();
  const auto* lesson = tutorial::GetAlreadyTutorial(Table::eIdTutorial::eT_SBCardChange);
  // The lesson's mark lies in the upper half of a 64-bit mask: an already of 3 means bit 35. The
  // one is widened before the shift, as shifting a plain int that far is undefined. With the bit
  // cleared the unlock notice can come up at the end of the test.
  call.player.tutorial_scene &= ~(std::uint64_t{1} << (lesson->already + 32));
}

TEST(WholeGuildBattle, FromTheChoiceOfAvatarAndCardToTheGiftBox) {
  Online game(Untried);
  game.settles = true;
  game.open(View::UIGiftBoxView);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  game.open(View::UIGuildAvatarSelectView);
  tap(game, "avatar_left/…/btn_arrow_r");
  // The view saves the avatar that the carousel reported last, so the turn gets its frames before
  // the decision is tapped.
  game.frames(30);
  tap(game, "btn00_mini_00");
  game.open(View::UIGuildSpecialCardSelectView);
  tap(game, "cards_001");
  tap(game, "btn00_s_01");
  // Read before the battle, because the result screen names only the points won and the store
  // holds the sum.
  const std::uint32_t pointsBefore = store().Guild.guild_pt;
  tap(game, "btn04_m");
  ASSERT_EQ(game.view(), View::UIGuildMatchingView);
  tap(game, "g_btn00_s_03");
  ASSERT_EQ(game.view(), View::UIGuildMemberView);
  game.back();
  game.back();

  game.settles = false;
  tap(game, "btn04_m");
  game.hurryUntil(Online::isPlaying, 60);
  // The own entry in the battle is found by the player's id; its card is compared with the
  // registered one below, which shows that the choice reached the battle.
  const auto& own = Online::slot(0).find(static_cast<std::int64_t>(game.playerId()))->param;
  EXPECT_EQ(store().PartyGvG.avatar_no, 2);
  EXPECT_EQ(own.specialCardCmd.cmd_id, store().PartyGvG.spcard_id);
  game.setAuto(true);
  // The server's clock is not waited for: the hall is moved on to each next due moment until the
  // battle has ended. The hall stays held meanwhile, as battle refers to a room in it.
  game.server().change(0, [&](server::Call& call) {
    const server::HeldHall hall(call);
    const auto& battle = *server::roomOfGuild<server::GuildBattle>(*hall, store().GuildId());
    while (battle.isRunning()) hall->advance(*battle.due());
  });
  game.hurryUntil(Online::isLeaving);
  // A copy, because the powers are compared with the result screen only after the battle has been
  // left.
  const auto teams = Online::slot(0).team;

  game.hurryUntil([&] { return isShown(game, "result_title") && game.text("coin/value") == "20"; }, 30);
  game.settles = true;
  game.frames(40);
  EXPECT_EQ(game.text("enemy_score/value"), std::to_string(teams[1].btl_pow));
  EXPECT_EQ(game.text("ally_score/value"), std::to_string(teams[0].btl_pow));
  const int points = std::stoi(game.text("point/value")), tickets = std::stoi(game.text("ticket/value"));

  game.tap("btn_battlelog");
  game.tap("page/btn_page_01");
  EXPECT_EQ(game.text("page/value"), "2");
  game.tap("close_btn/btn_close");
  game.tap("btn_score");
  game.back();
  game.tap("ally_score/…/btn_info");
  game.tap("memberinfo_00/btn_detail");
  game.until([&] { return game.view() == View::UIAvatarStatusView; });
  game.settle();
  game.back();
  EXPECT_THAT(game.asked(endpoints::GuildBtl), SizeIs(1));
  game.tap("btn_guildhome");
  EXPECT_EQ(store().Guild.guild_pt, pointsBefore + points);
  game.checkStore();
  tap(game, "btn04_m");
  EXPECT_EQ(game.view(), View::UIGuildMatchingView) << "the next opponent is there at once";

  game.open(View::UIGiftBoxView);
  // Gifts of one type may lie in several entries, so their numbers are added up. A type without an
  // entry counts as 0.
  std::map<int, int> gifts;
  for (const auto& gift : gdUserData::GiftBox().Box) gifts[gift.type] += gift.num;
  EXPECT_EQ(std::pair(gifts[RewardKind::eRovarCoin], gifts[RewardKind::eCardTicket]), std::pair(20, tickets));

  game.open(View::UIHomeView);
  game.frames(60);
  game.answer({Dialog::UNLOCK_NOTICE, {"\n" + gdTable::GetString(Text::UNLOCK_TITLE_CHANGECARD) + "\n"}});
  game.open(View::UIShopTop);
  game.tap("shop_button04");
  EXPECT_EQ(game.view(), View::UIShopTicket);
}

TEST(WholeGuildBattle, TheEndOfATermIsPlayedAtHomeAndStaysInThePreviousRanking) {
  // The guild enters the term's end in class 3 with 54321 points. Afterwards it is in class 4 with
  // 0 points, and the old sum is found only in the previous term's ranking.
  Playing game(guildTaps::VeteranWith([](server::Call& call, server::Guild& guild) {
    guild.gvg_class_id = 3, guild.guild_pt = 54'321;
    // The count is one short of a whole term before advanceTerms runs, so the term ends in that
    // call.
    call.store.get<server::GuildTerm>(guild.guild_id).battles = server::GuildTerm::length - 1;
    server::advanceTerms(call, {&guild});
  }));
  game.open(View::UIGuildHomeView);
  game.until([&] { return isShown(game, "band/words"); });
  game.until([&] { return isShown(game, "class/class_ic"); });
  EXPECT_EQ(store().Guild.gvg_class_id, 4);

  game.open(View::UIGuildRankingView);
  EXPECT_EQ(game.text("anchor_btn_top/subwin/label_num_01"), "0");
  tap(game, "btn_sort_00");
  // Button 01 is the ranking of the previous term, the second entry of the sort dialog.
  tap(game, "btn_btn03_01");
  EXPECT_TRUE(isShown(game, "guild_ranking_list_000/you_guild"));
  EXPECT_EQ(game.text("guild_ranking_list_000/subwin/data_00/label_num_00"), "54321");
}

}  // namespace
