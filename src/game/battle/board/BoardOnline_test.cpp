/*
 * Plays a guild battle through its own screens: a typed line, a fixed phrase and a stamp are sent
 * and awaited in the chat, then an attack in the log. It then leaves and enters again, to see that
 * the new board starts without the log and fills up later.
 */
#include <gmock/gmock.h>

#include "game/battle/board/BBS.h"
#include "game/battle/hud/BattleUI.h"
#include "tests/tools/Online.h"

using namespace btl;
using testing::HasSubstr;

TEST(BattleBoard, TalksWithTheServerAndHasOnlyItsOwnBattle) {
  Online game;
  const auto tap = [&](std::string_view path) { game.tap(path), game.frames(8); };
  const auto shows = [&](std::string_view part, std::string text) {
    game.until([&] { return game.text(part).find(text) != text.npos; });
  };
  game.enterGuildBattle();
  game.hurryUntil([] { return BattleData::Turn >= 3; });
  tap("btn_menu"), tap("btn_chat");
  tap("input_00");
  game.type("いくよ");
  tap("right/btn00_mini_00");
  shows("bbs_grid", "いくよ");
  tap("right/btn_com"), tap("gift_fixed_phrase_list_004/btn_btn03_b_00"),
      tap("anchor_btn_bottom/btn00_mini_00");
  shows("bbs_grid", "ドンマイ！");
  EXPECT_THAT(game.text("bbs_grid"), HasSubstr("01/01 12:0"));
  tap("right/btn_stamp"), tap("gift_stamp_list_000/btn_stamp"), tap("anchor_btn_bottom/btn00_mini_00");
  // A stamp leaves no text to look for in the grid, so the chat's data is searched for a line with
  // a stamp from this player.
  game.until([] {
    return std::ranges::any_of(InGame::UI->board->Chat().GetLogData(1), [](const auto& line) {
      return line.stampID && line.avatarID == BattleData::UserAvatarID;
    });
  });
  tap("btn_log");
  shows("log_grid", "の攻撃！");

  // Whoever comes back knows nothing, and is told again by the server.
  game.back(), game.frames(8);
  InGame::Game->SetEscape();
  game.hurryUntil([&] { return game.view() == View::UIGuildHomeView; });
  game.enterGuildBattle();
  // This must come right after entering, for the next wait ends only when turns have arrived.
  EXPECT_FALSE(InGame::UI->board->Log().CheckLogData(1, 1));
  game.hurryUntil([] { return InGame::UI->board->Log().MaxTurn() > 0; });
  tap("btn_menu"), tap("btn_chat");
  shows("bbs_grid", "席をはずしました");
  tap("btn_log");
  shows("log_grid", "の攻撃！");
  EXPECT_EQ(game.text("log_turn_000/text_value"), "1");
}
