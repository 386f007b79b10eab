#pragma once
#include "server/Call.h"

namespace server {

struct GuildBattleRecord;

// The guild's latest battle that has ended, if the player entered it and hasn't been told its result.
const GuildBattleRecord* missedResult(const Call& call, std::uint64_t guild_id);
// Of a guild that is no more.
void eraseResults(const Call& call, std::uint64_t guild_id);

}  // namespace server
