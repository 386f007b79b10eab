#pragma once
#include <map>

#include "server/StoredPlayer.h"
#include "tools/simulator/Simulator.h"

class gdTable;

// Somebody who knows the game well:
//
//   Plan plan = campaign.plan(mission_id, 1, traveller.party(prepared(tables, traveller.now())), seed);
//   plan.leader = byHand(plan.master);
//   fight(plan);
namespace simulator {

// What skill blocks and chips are worth, by their ids. Those that aren't here are judged by their rows.
struct Worth {
  std::map<int, double> blocks, chips;
};

// The player after all that can be done for the avatar and the first party: forging, wearing, spending
// points, powering up, feeding, and filling the aura memory. Whoever lacks what it takes goes without.
server::Player prepared(const gdTable& tables, server::Player player, const Worth& worth = {});
// Points for the six values, so that these rise together.
using Values = std::initializer_list<std::uint32_t bsNetResCommonAvatar::*>;
void spendPoints(const gdTable& tables, bsNetResCommonAvatar& avatar, Values values);

// Whoever doesn't aim leaves it to the fighters whom they strike.
Plan::Leader byHand(std::shared_ptr<const gvg::Master> master, bool aims = true);

}  // namespace simulator
