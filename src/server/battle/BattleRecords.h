#pragma once
#include "gvg/Context.h"
#include "protocol/BattlePackets.h"
#include "server/Call.h"

// What is kept of finished battles. Each is on the disk before a client hears of the end.
//
//   const GuildBattleRecord* latest = call.store.find<GuildBattleRecord>(guild_id);  // null before the first
//   const ArenaRecord* match = call.store.find<ArenaRecord>(player_id);
namespace server {

constexpr int noTeam = -1;

// Under the id of each guild of which a real player has entered, until its next one.
struct GuildBattleRecord {
  static constexpr const char* kind = "guild battle";
  struct Fighter {
    bsNetResCommonGuildPlayer player;  // when the teams were fixed
    bool guest = false, entered = false;
    btl::SAggregate figures;
    bsNetResCommonBtlResult::Score score;  // this and the place come from `reckon`
    std::uint8_t place = 0;                // on the ladder of both sides; equals share one
    bool told = false;                     // has the result
    RECORD(Fighter, player, guest, entered, figures, score, place, told)
  };
  struct Side {
    bsNetResCommonGuild guild;  // when the teams were fixed
    std::vector<Fighter> fighters;
    std::int32_t btl_pow_max = 0, btl_pow = 0;  // at the start and at the end
    std::uint32_t get_guild_pt = 0;
    RECORD(Side, guild, fighters, btl_pow_max, btl_pow, get_guild_pt)

    bool wasEntered() const { return std::ranges::any_of(fighters, &Fighter::entered); }
    void tellAsOpponent(auto& body) const {
      body.mg_gvg_guild = guild;
      auto& members = body.mg_gvg_guild_player.emplace();
      for (const Fighter& fighter : fighters)
        if (!fighter.guest) members.push_back(fighter.player);
    }
  };
  std::array<Side, 2> sides;  // by team: red, blue
  std::int32_t win_team = noTeam, first_cmd_team = noTeam;
  bool turn_over = false;
  std::vector<btl::CBattleLog> logs;  // of every turn, from 1
  std::vector<bsNetResCommonBtlResult::Award> awards;
  DateTime start_date, end_date;
  RECORD(GuildBattleRecord, sides, win_team, first_cmd_team, turn_over, logs, awards, start_date, end_date)

  int teamOf(std::uint64_t guild_id) const { return sides[1].guild.guild_id == guild_id; }
  int firstTeam() const { return first_cmd_team == 1; }  // red, if nobody gave a command
  int winner() const { return win_team == noTeam ? firstTeam() : win_team; }
  // Takes over what the engine has at the end.
  void close(const btl::SBattleContext& battle);
};

// Under the id of each real player, from the end of a match that counts until their next start.
struct ArenaRecord {
  static constexpr const char* kind = "arena match";
  enum Outcome : std::uint8_t { Won = 1, Lost, Drawn };
  struct Side {
    std::uint64_t player_id = 0;
    Outcome outcome{};  // both lose when both are silent
    bool escaped = false;
    RECORD(Side, player_id, outcome, escaped)
  };
  std::string pairkey;
  std::uint32_t pvp_id = 0;
  std::array<Side, 2> sides;  // red, blue
  std::int32_t turns = 0;
  DateTime end_date;
  RECORD(ArenaRecord, pairkey, pvp_id, sides, turns, end_date)
};

// `call.own<ArenaCounts>()`
struct ArenaCounts {
  static constexpr const char* kind = "arena";
  std::vector<bsNetResCommonUPvP> u_pvp;
  RECORD(ArenaCounts, u_pvp)
};
NUMBER(bsNetResCommonUPvP, pvp_id)

// All that a battle's end changes in the store, in one transaction and once. `call` may be anybody's.
void settleBattle(const Call& call, GuildBattleRecord record);
void settleBattle(const Call& call, const ArenaRecord& record);

}  // namespace server
