/*
 * Steps for driving the guild's screens in a test, and seeds that put the player into a corps or a
 * changed guild before it starts. tap and answer let frames pass before they act, and write,
 * choose and fromMenu go through tap, so tests can chain them without waits of their own.
 */
#pragma once
#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "engine/base/Format.h"
#include "engine/touch/UIButtonEx.h"
#include "server/guild/Guilds.h"
#include "tests/tools/Playing.h"

// Playing the guild's screens, which drop a tap that follows another at once:
//
//   fromMenu(game, 11);
//   choose(game, "style_00", 2);
//   tap(game, rowOf(0));
namespace guildTaps {

inline gdUserDataGuild& store() { return gdUserData::Guild(); }
inline std::string rowOf(int index) { return formatText("guild_player_list_{0:D3}", index); }
inline std::string nameIn(Playing& game, int row) { return game.text(rowOf(row) + "/label_playername"); }
inline bool isShown(Playing& game, std::string_view path) { return game.find(path)->isActiveInTree(); }

inline void tap(Playing& game, std::string_view path) {
  // At 60 frames a second, 7 frames last about 0.117 s, longer than the 0.1 s that
  // UIGuildViewBase::OnStart sets.
  game.frames(7);
  game.tap(path);
}
inline void answer(Playing& game, const DialogReplaceText& dialog, Playing::Reply reply = Playing::Yes) {
  game.frames(7);
  game.answer(dialog, reply);
}
inline void answerAll(Playing& game) {
  // Waits before each look, so that a dialog opened by the last answer is found too.
  for (game.frames(7); !game.dialog().empty(); game.frames(7)) game.answer();
}
inline void write(Playing& game, std::string_view input, std::string_view text) {
  tap(game, input);
  game.type(text);
}
inline void choose(Playing& game, const std::string& line, int position) {
  tap(game, line + "/btn_pull_00");
  game.frames(7);
  // position counts the popup's buttons from 0.
  game.tap(game.find("popup list")->getAllInChildren<UIButtonEx>().at(position)->object());
}
inline void scrollToEnd(Playing& game) {
  for (int i = 0; i < 3; ++i) game.swipe({480, 200}, {0, 380});
  game.frames(40);
}
inline void fromMenu(Playing& game, int number) {
  tap(game, "btn00_m");
  tap(game, formatText("scroll view/…/btn01_b_{0:D2}", number));
}

inline void CorpsMember(server::Call& call) {
  Newcomer(call);
  server::moveMember(call, call.player.player_id, server::allGuilds(call, server::Guild::corpsClass).at(0));
}

// The veteran's guild, changed.
inline Prepare VeteranWith(std::function<void(server::Call&, server::Guild&)> change) {
  // Veteran has to run first, as change is handed the guild the player has afterwards.
  return [change](server::Call& call) {
    Veteran(call);
    change(call, server::ownGuild(call));
  };
}

}  // namespace guildTaps
