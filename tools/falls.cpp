// Tells how players on auto fare in guild battles, in each guild by itself: first those who have nothing but
// their level, then one who is well prepared.
//   falls [BATTLES]     so many for each
#include <cstdio>
#include <iostream>
#include <set>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "rules/Growth.h"
#include "server/Call.h"
#include "server/GameServer.h"
#include "server/battle/Opponents.h"
#include "server/guild/Townspeople.h"
#include "tables/gdTable.h"
#include "tools/simulator/GoodPlayer.h"
#include "tools/simulator/Traveller.h"

namespace {

using server::Call;
using server::Guild;

// Plays one battle to its end, with the fighters of both teams on auto. Before each turn the AI is
// asked until it has no more wishes or one is refused. The result is a copy, since the engine ends
// with this function.
btl::SBattleContext fight(const Call& call, const Guild& red, const Guild& blue) {
  gvg::Engine engine(call.world.battle.rules());
  engine.setContext(*server::contextOf(call, server::teamsOf(call, red, blue)));
  engine.applyPassives();
  for (const auto& fighter : engine.context(0).fighters()) engine.setAutoMode(fighter.id(), true);
  while (!engine.context(0).isFinished()) {
    while (auto wish = engine.askAI(1000, gvg::bothTeams, 0))
      if (!engine.addCommand(*wish)) break;
    engine.executeTurn();
  }
  return engine.context(0);
}

// Against this guild, or whomever the server finds.
void play(const Call& call, int battles, const std::string& who, const Guild* rival = nullptr) {
  // The player must be a member of a guild already, because his own fighter is looked up in each
  // battle. His guild is the blue one, for which winTeam is 1.
  const Guild& guild = server::ownGuild(call);
  std::set<std::uint64_t> opponents;
  int wins = 0, timeUps = 0, turns = 0, standing = 0;
  for (int i = 0; i < battles; ++i) {
    // Without a fixed rival the server is asked before each battle, so the opponents can change;
    // the set counts the different ones.
    const Guild& red = rival ? *rival : server::opponentOf(call, guild);
    const btl::SBattleContext battle = fight(call, red, guild);
    const auto& own = *battle.find(static_cast<std::int64_t>(call.player.player_id));
    opponents.insert(red.guild_id);
    wins += battle.res.winTeam == 1, timeUps += battle.res.isTurnOver, turns += battle.turn;
    // Counts the turns he was on his feet. If he falls in turn 5 of 10 and survives another battle
    // of 20, that is 25 of 30 turns, printed as 83%.
    standing += own.isAlive() ? battle.turn : own.param.deadTurn;
  }
  std::printf("wins %3d%%  stands %3d%%  turns %2d  time-ups %3d%%  opponents %zu  %s\n",
              100 * wins / battles, 100 * standing / turns, turns / battles, 100 * timeUps / battles,
              opponents.size(), who.c_str());
}

// Makes a guild of his own for the player and moves him into it.
void found(const Call& call) {
  const std::uint64_t id = call.store.newId();
  Guild& guild = call.store.get<Guild>(id) = {.guild_id = id, .in_date = call.now};
  server::moveMember(call, call.player.player_id, &guild);
}

// In each guild of the town that somebody can join.
void playInTheTown(const Call& call, int battles) {
  // Moves the player from guild to guild and leaves him in the last one that had room.
  for (const std::uint64_t id : server::townGuildIds(call)) {
    Guild& guild = server::knownGuild(call, id);
    if (!guild.hasRoom()) continue;
    server::moveMember(call, call.player.player_id, &guild);
    play(call, battles,
         "Lv " + std::to_string(call.player.u_avatar.front().lv) + ", class " +
             std::to_string(guild.gvg_class_id) + ", " + guild.name);
  }
}

// Who makes the best of what missions bring: forges, feeds and lays the board.
void win(simulator::Traveller& traveller, int mission_id, std::uint8_t difficulty) {
  // Returns only when the mission is won. Before each try three hours pass, and he makes use of
  // what he has got by then, so a lost battle is followed by a better prepared one.
  do {
    traveller.wait(TimeSpan::hours(3));
    traveller.change([](Call& call) {
      call.player.u_status.equip_max = call.player.u_status.inchip_max = 9'999;
      call.player = simulator::prepared(call.tables, call.player);
    });
  } while (!traveller.play({static_cast<std::uint16_t>(mission_id), difficulty}, traveller.party()));
}

// That is about the third, eighth and fifteenth day.
void playPrepared(int battles) {
  const simulator::Campaign campaign;
  simulator::Traveller traveller(campaign, 1);
  // Counts islands over all five rounds, the first on normal and four on hard. With five islands,
  // 3 is within the first round, 10 the end of the first one on hard, and 25 the end of
  // everything.
  int crossed = 0;
  for (const int difficulty : {1, 2, 2, 2, 2})
    for (const auto& island : campaign.islands()) {
      for (const int mission_id : island) win(traveller, mission_id, difficulty);
      if (++crossed == 3 || crossed == 10 || crossed == 25)
        traveller.change([&](Call& call) { playInTheTown(call, battles); });
    }
}

}  // namespace

int main(int count, char** words) try {
  // Something other than a number leaves this empty, and the usage is shown.
  const auto battles = count > 1 ? parseNumber<int>(words[1]) : 200;
  if (count > 2 || !battles || *battles < 1) {
    std::cerr << "falls [BATTLES]\n";
    return 2;
  }
  // Set before the server and the campaign are made.
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  GameServer server({.content = server::Content::shipped(), .seed = 1});
  const std::uint64_t sora = server.addPlayer("other device", "ソラ");
  server.change(sora, found);
  // A new player for each amount, so that nothing is carried over from one to the next. The
  // experience comes before the guild and the battles, and the level is read after it.
  for (const int exp : {0, 1'500, 3'000, 20'000, 200'000})
    server.change(server.addPlayer("device " + std::to_string(exp), "ナギ"), [&](Call& call) {
      auto& avatar = call.player.u_avatar.front();
      rules::addExp(call.tables, avatar, exp);
      const std::string lv = "Lv " + std::to_string(avatar.lv);
      found(call);
      play(call, *battles, lv + ", founder");
      // The rival is the founder made above, who gets no experience. It is the same in each
      // battle, so the line shows one opponent.
      play(call, *battles, lv + ", founder, against a player of Lv 1", server::guildOf(call, sora));
      if (exp == 3'000) playInTheTown(call, *battles);
    });
  playPrepared(*battles);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
