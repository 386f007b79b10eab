#pragma once
#include "server/guild/Guilds.h"

// Requests and invitations, by players and townspeople alike. They refuse before they change anything.
namespace server {

// True when the player has joined at once.
bool askToJoin(const Call& call, std::uint64_t player_id, Guild& guild);
void invite(const Call& call, Guild& guild, std::uint64_t player_id);  // one who has asked joins at once

void acceptRequest(const Call& call, Guild& guild, std::uint64_t player_id);
void denyRequest(const Call& call, Guild& guild, std::uint64_t player_id);

}  // namespace server
