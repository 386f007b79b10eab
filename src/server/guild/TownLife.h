#pragma once
#include "server/Call.h"

// What the townspeople do. They take a minute for it, so that what waits can be seen and cancelled; there is
// no timer, the next request finds it done.
namespace server {

struct Deed {
  enum Kind : std::uint8_t {
    AnswerRequest = 1,  // of the player, to the guild
    AnswerInvitation,   // of the guild, to the player
    Greet,              // the player, in the guild
    InviteFromCorps,    // the player
    AskNewGuild
  };
  std::uint8_t kind = 0;
  std::uint64_t guild_id = 0, player_id = 0;
  DateTime cause_date;
  RECORD(Deed, kind, guild_id, player_id, cause_date)
};

void plan(const Call& call, Deed::Kind kind, std::uint64_t guild_id, std::uint64_t player_id = 0);
// Does what is due, and lets the corps take the player. Whoever looks at guilds calls it first.
void catchUp(const Call& call);

}  // namespace server
