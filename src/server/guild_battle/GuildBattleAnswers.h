#pragma once
#include "server/Call.h"

namespace server {

// From the fixing of the teams to the end.
bool isInBattle(const Call& call, std::uint64_t guild_id);
// The same, but only once a real player of the guild has entered: its members can't change then.
bool hasEnteredBattle(const Call& call, std::uint64_t guild_id);
// In a team of a running battle. That stays so for one who has left the guild meanwhile, and may come back.
bool isFielded(const Call& call, std::uint64_t player_id);

// For a guild that its last player has left: what nobody has entered yet, and no real player of the other side
// may enter.
void callOffBattle(const Call& call, std::uint64_t guild_id);

}  // namespace server
