/*
 * Books the end of a battle in the store. For a guild battle, close copies the outcome out of the
 * engine's context, and settleBattle then reckons the record, files a copy under each guild that
 * was entered and changes its points and tallies. The arena's settleBattle spends bp and counts
 * results for each real player instead. Both add to running counts, so settling one battle twice
 * would count it twice.
 */
#include "server/battle/BattleRecords.h"

#include "entities/gdRecords.h"
#include "server/BattlePoints.h"
#include "server/account/PlayRecord.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/Reckoning.h"
#include "server/guild_battle/Terms.h"
#include "tables/rows/M_PVP.h"

namespace server {

void GuildBattleRecord::close(const btl::SBattleContext& battle) {
  // 0 and 1 are sides; a winTeam of 2 or more is kept as noTeam.
  win_team = battle.res.winTeam < 2 ? battle.res.winTeam : noTeam;
  first_cmd_team = battle.res.isFirstCmd ? battle.res.firstCmdTeam : noTeam;
  turn_over = battle.res.isTurnOver;
  for (const int team : {0, 1}) sides[team].btl_pow = battle.team[team].btl_pow;
  for (const btl::SBattleAvatar& avatar : battle.fighters())
    for (Fighter& fighter : sides[avatar.team()].fighters)
      if (std::cmp_equal(fighter.player.player_id, avatar.param.user_id))
        fighter.figures = avatar.param.aggregate;
}

void settleBattle(const Call& call, GuildBattleRecord record) {
  reckon(call, record);
  std::vector<Guild*> counted;
  for (const int team : {0, 1}) {
    const GuildBattleRecord::Side& side = record.sides[team];
    // A side that nobody entered gets no record and no tally, nor does a guild that is not found.
    Guild* guild = side.wasEntered() ? findGuild(call, side.guild.guild_id) : nullptr;
    if (!guild) continue;
    call.store.get<GuildBattleRecord>(guild->guild_id) = record;
    guild->guild_pt += side.get_guild_pt;
    // winner() falls back to the first team when neither has won, so a guild battle is never
    // counted as a draw.
    ++(record.winner() == team ? guild->win_cnt : guild->lose_cnt);
    guild->last_btl_date = record.end_date;
    payFighters(call, record, team);
    counted.push_back(guild);
  }
  advanceTerms(call, counted);
}

void settleBattle(const Call& call, const ArenaRecord& record) {
  for (const ArenaRecord::Side& side : record.sides) {
    if (isTownsperson(side.player_id)) continue;
    // Bp and counts belong to this side's player, whoever made the call.
    Call own = call.as(side.player_id);
    spendBp(own, column(call.tables.PVP.Item(record.pvp_id), &Table::M_PVPRow::consume_bp));

    auto& all = own.own<ArenaCounts>().u_pvp;
    bsNetResCommonUPvP* counts = find(all, record.pvp_id);
    if (!counts) counts = &all.emplace_back(bsNetResCommonUPvP{record.pvp_id});
    ++(side.outcome == ArenaRecord::Won    ? counts->win
       : side.outcome == ArenaRecord::Lost ? counts->lose
                                           : counts->draw);
    count(own, &Play::pvp_play);
    count(own, &Play::pvp_win, side.outcome == ArenaRecord::Won);
    call.store.get<ArenaRecord>(side.player_id) = record;
  }
}

}  // namespace server
