/*
 * Plays the battle log screen against a test server and checks what is shown and which pages are
 * asked for. afterLoggedBattle() puts a battle of known length and side into the server's store
 * before the game starts; the tests then open the view, tap the page buttons and compare texts,
 * sprites and recorded requests. The last test covers the ways in which the view gives up and goes
 * back.
 */
#include <gmock/gmock.h>

#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/battle/TurnLogs_test.h"
#include "protocol/GuildBattle.h"
#include "server/battle/BattleRecords.h"
#include "server/guild/Guilds.h"
#include "tests/tools/Playing.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

namespace {

// The veteran, whose guild was on this side of a battle of so many turns.
Prepare afterLoggedBattle(int side, int turns) {
  // Veteran() runs first, since the guild and its battle record are looked up right after it. The
  // sides are swapped only if the guild is not yet on the wanted one.
  return [=](server::Call& call) {
    Veteran(call);
    const std::uint64_t guild = server::ownGuild(call).guild_id;
    auto& record = call.store.get<server::GuildBattleRecord>(guild);
    if (record.teamOf(guild) != side) std::swap(record.sides[0], record.sides[1]);
    record.logs.clear();
    for (int turn = 1; turn <= turns; ++turn) record.logs.push_back({turn, turnLog(turn)});
  };
}

}  // namespace

TEST(BattleLogView, AsksForEachPageOnce) {
  Playing game(afterLoggedBattle(0, 31), View::UIGuildHomeView);
  game.open(View::UIGvGResultBattleLogView);
  const auto place = [&] {
    return game.text("page/value") + "/" + game.text("page/max_value") + " from " +
           game.text("log_turn_000/text_value");
  };
  // Ten turns make a page, so 31 turns need four, and the last begins with turn 31.
  EXPECT_EQ(place(), "1/4 from 1");
  EXPECT_EQ(game.find("log_entry_001/bg")->get<Sprite>()->spriteName(), "btl_log_actionbg_01");
  const std::pair<int, const char*> steps[] = {{3, "4/4 from 31"}, {0, "3/4 from 21"}, {4, "1/4 from 1"},
                                               {1, "2/4 from 11"}, {5, "4/4 from 31"}, {2, "1/4 from 1"}};
  for (const auto& [button, expected] : steps) {
    game.tap(formatText("page/btn_page_{0:D2}", button));
    EXPECT_EQ(place(), expected);
  }
  // Of the seven pages shown, 1 and 4 come up again, yet only four requests go out, in the order
  // of first need.
  EXPECT_THAT(game.asked(endpoints::GuildBtlLog),
              ElementsAre(HasSubstr("\"page\":1"), HasSubstr("\"page\":4"), HasSubstr("\"page\":3"),
                          HasSubstr("\"page\":2")));
  game.back();
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
}

TEST(BattleLogView, TheOwnSideIsBlueFromTheFirstFrame) {
  Playing game(afterLoggedBattle(1, 5));
  // Without settling, the sprite can be checked as soon as the entry exists. Side 1 gives 00 here,
  // where side 0 gave 01 in the test above.
  game.settles = false;
  game.open(View::UIGvGResultBattleLogView);
  game.until([&] { return bool(game.find("log_entry_001")); });
  EXPECT_EQ(game.find("log_entry_001/bg")->get<Sprite>()->spriteName(), "btl_log_actionbg_00");
  game.settle();
  EXPECT_THAT(game.asked(endpoints::GuildBtlLog), SizeIs(1));
}

TEST(BattleLogView, ShowsARealBattle) {
  Playing game(Veteran, View::UIGvGResultBattleLogView);
  game.tap("page/btn_page_01");
  game.look("guild_battle/log");
}

TEST(BattleLogView, GoesBackWithoutAGuildOrALog) {
  for (const bool hasGuild : {false, true}) {
    Playing game(hasGuild ? Veteran : Newcomer, View::UIGiftBoxView);
    game.failNext(endpoints::GuildBtlLog, {.status = 489});
    game.open(View::UIGvGResultBattleLogView);
    if (hasGuild && !game.dialog().empty()) game.answer();
    EXPECT_EQ(game.view(), View::UIGiftBoxView);
    // Without a guild the view leaves before it asks, so false stands for 0 requests and true for
    // 1.
    EXPECT_THAT(game.asked(endpoints::GuildBtlLog), SizeIs(hasGuild));
  }
}
