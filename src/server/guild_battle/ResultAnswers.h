#pragma once
#include "server/Call.h"

namespace server {

struct GuildBattleRecord;

// The guild's latest battle, if the player entered it and hasn't heard of its end, and no other runs. They
// have heard of it then.
const GuildBattleRecord* takeMissedResult(const Call& call, std::uint64_t guild_id);
// Of a guild that is no more.
void eraseResults(const Call& call, std::uint64_t guild_id);

}  // namespace server
