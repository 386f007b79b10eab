#pragma once
#include "gvg/Context.h"
#include "protocol/ArenaPackets.h"

// The fighters of one side of an arena match, as packets carry them.
//
//   link.sendBinary(CPacket_pvp_c2s_ready{deckOf(party)});
namespace btl {

CDeck deckOf(std::span<const SBattleAvatar> fighters);
// Fails for a deck of nobody or of more than a team, and for a fighter that the engine wouldn't take.
Result<std::vector<SBattleAvatar>> fightersOf(const CDeck& deck);

}  // namespace btl
