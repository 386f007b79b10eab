#pragma once
#include "server/guild/Guilds.h"

namespace server {

// The oldest first.
std::vector<bsNetResCommonGuildBBSLog> boardOf(const Call& call, const Guild& guild);
// A text, or the number of a phrase or stamp, as `message_type` says.
void writeOnBoard(const Call& call, const Guild& guild, std::uint64_t player_id, std::uint8_t message_type,
                  const std::string& post_message);
void eraseBoard(const Call& call, const Guild& guild);

// One of the guild's townspeople greets.
void greet(const Call& call, const Guild& guild, std::uint64_t newcomer);
// What the guild's townspeople have said in the last days, as on the boards of their own guilds.
void addSmallTalk(const Call& call, const Guild& guild);

}  // namespace server
