#pragma once
#include "server/battle/BattleRecords.h"
#include "tables/rows/M_GVGClassReward.h"

// What a finished guild battle is worth:
//
//   reckon(call, record);           // changes nothing but the record
//   payFighters(call, record, team);
namespace server {

// Fills in the fighters' scores and places, the awards, and the points of both sides.
void reckon(const Call& call, GuildBattleRecord& record);
// The rewards and the counted deeds of the real players who entered for this team.
void payFighters(const Call& call, const GuildBattleRecord& record, int team);
// As a member of this team reads it. One who didn't fight has no figures of their own.
bsNetResCommonBtlResult resultOf(const GuildBattleRecord& record, int team, std::uint64_t player_id);

// Those of a class and a category (eM_GVGClassRewardRewardType).
std::vector<const Table::M_GVGClassRewardRow*> classRewards(const gdTable& tables, std::uint16_t gvg_class_id,
                                                            std::uint8_t category);

}  // namespace server
