#pragma once
#include <functional>

namespace server {
struct Call;
}

// Changes a player on the server, as an answer would: `call.player`, and `give` and `post` of
// server/Rewards.h.
using Prepare = std::function<void(server::Call& call)>;

// Each starts from a player who has registered and skipped the first tutorial.
// All three are called ナギ, have an avatar, have seen every tutorial and have had today's login bonus.
void Newcomer(server::Call& call);  // has what everybody gets at the start
// Has come far, owns much of every kind, and leads a guild of twelve with a last battle and a previous term.
void Veteran(server::Call& call);
void Pauper(server::Call& call);  // has nothing but the party, and what the avatar wears

// A newcomer who has completed so many steps of the first tutorial; from the third on with the avatar, from
// the tenth on with the lesson's blocks. The first view that opens is the one at which the tutorial goes on,
// whichever is asked for.
Prepare InTheFirstTutorial(int steps);
