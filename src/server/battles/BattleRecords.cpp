/*
 * Stores how a battle went with those who took part: a guild battle under each guild that entered,
 * an arena match under each player who isn't a townsperson. These players also pay the battle
 * points and have the result counted.
 */
#include "server/battles/BattleRecords.h"

#include "data/gdRecords.h"
#include "server/BattlePoints.h"
#include "server/guilds/Townspeople.h"
#include "tables/rows/M_PVP.h"

namespace server {

void settleBattle(const Call& call, GuildBattleRecord record) {
  for (const GuildBattleRecord::Side& side : record.sides)
    if (side.wasEntered()) call.store.get<GuildBattleRecord>(side.guild.guild_id) = record;
}

void settleBattle(const Call& call, const ArenaRecord& record) {
  for (const ArenaRecord::Side& side : record.sides) {
    if (isTownsperson(side.player_id)) continue;
    // Points, counts and record belong to this side's player, whoever the given call is for.
    Call own = call.as(side.player_id);
    spendBp(own, column(call.tables.PVP.Item(record.pvp_id), &Table::M_PVPRow::consume_bp));

    auto& all = own.own<ArenaCounts>().u_pvp;
    bsNetResCommonUPvP* counts = find(all, record.pvp_id);
    if (!counts) counts = &all.emplace_back(bsNetResCommonUPvP{record.pvp_id});
    ++(side.outcome == ArenaRecord::Won    ? counts->win
       : side.outcome == ArenaRecord::Lost ? counts->lose
                                           : counts->draw);
    call.store.get<ArenaRecord>(side.player_id) = record;
  }
}

}  // namespace server
