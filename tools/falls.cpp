// Tells how a new player on auto fares in the battles of guilds that are stronger:
//   falls [BATTLES]     so many for each class
#include <cstdio>
#include <iostream>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "rules/Growth.h"
#include "server/Call.h"
#include "server/GameServer.h"
#include "server/battle/Opponents.h"
#include "server/guild/Townspeople.h"
#include "tables/gdTable.h"

namespace {

using server::Call;

constexpr int early = 5;                     // turns
constexpr std::uint64_t experience = 3'000;  // Lv 8

struct Tally {
  int battles = 0, falls = 0, turns = 0, standing = 0, wins = 0, timeUps = 0;
};

// In their own guild.
void fight(const Call& call, Tally& tally) {
  const auto id = static_cast<std::int64_t>(call.player.player_id);
  gvg::Engine engine(call.world.battle.rules());
  engine.setContext(*server::contextOf(call, server::pairGuild(call, server::ownGuild(call))));
  engine.applyPassives();
  engine.setAutoMode(engine.avatarOf(id), true);
  while (!engine.context(0).isFinished()) {
    while (auto wish = engine.askAI(1000, gvg::bothTeams, 0))
      if (!engine.addCommand(*wish)) break;
    engine.executeTurn();
  }
  const btl::SBattleContext& battle = engine.context(0);
  const btl::SBattleAvatar& own = *battle.find(id);
  const int stood = own.isAlive() ? battle.turn : own.param.deadTurn;
  ++tally.battles, tally.turns += battle.turn, tally.standing += stood, tally.falls += stood < early;
  tally.wins += battle.res.winTeam == 1, tally.timeUps += battle.res.isTurnOver;
}

// Each in another guild of that class, as long as there are any.
Tally play(int battles, std::uint16_t gvg_class_id) {
  GameServer server({.content = server::Content::shipped(), .seed = 1});
  Tally tally;
  server.change(server.addPlayer("device", "ナギ"), [&](Call& call) {
    rules::addExp(call.tables, call.player.u_avatar.front(), experience);
    std::vector<std::uint64_t> guilds = server::townGuildIds(call, gvg_class_id);
    std::erase_if(guilds, [&](std::uint64_t id) { return !server::knownGuild(call, id).hasRoom(); });
    while (tally.battles < battles) {
      const std::uint64_t guild_id = guilds.at(tally.battles % guilds.size());
      server::moveMember(call, call.player.player_id, &server::knownGuild(call, guild_id));
      fight(call, tally);
    }
  });
  return tally;
}

}  // namespace

int main(int count, char** words) try {
  const auto battles = count > 1 ? parseNumber<int>(words[1]) : 200;
  if (count > 2 || !battles || *battles < 1) {
    std::cerr << "falls [BATTLES]\n";
    return 2;
  }
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  for (std::uint16_t gvg_class_id = server::Guild::firstClass; gvg_class_id <= 6; ++gvg_class_id) {
    const Tally all = play(*battles, gvg_class_id);
    const auto percent = [](int part, int of) { return 100. * part / of; };
    std::printf(
        "class %d: falls early %3.0f%%  stands %3.0f%%  wins %3.0f%%  turns %4.1f  time-ups %3.0f%%\n",
        gvg_class_id, percent(all.falls, *battles), percent(all.standing, all.turns),
        percent(all.wins, *battles), 1. * all.turns / *battles, percent(all.timeUps, *battles));
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
