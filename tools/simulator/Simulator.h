#pragma once
#include <functional>
#include <iosfwd>

#include "gvg/BattleEngine.h"

// Battles without a window, fought with the calls that the client makes.
//
//   const simulator::Campaign campaign;
//   auto outcome = simulator::fight(campaign.plan(mission_id, 1, campaign.startingParty(12), seed));
namespace simulator {

using namespace btl;
using Fighters = std::vector<SBattleAvatar>;

struct Plan {
  std::shared_ptr<const gvg::Master> master;
  int mission = 0;
  std::uint32_t seed = 1;
  Fighters party;               // blue, and on auto unless somebody leads it
  std::vector<Fighters> waves;  // red
  // Asked in each turn for commands, until one is refused: an empty one when there is nothing to do.
  using Leader = std::function<SBattleCommand(const gvg::Engine&)>;
  Leader leader;
  bool meddles = false;         // somebody also gives commands at random, and continues where that is offered
  bool checks = false;          // the invariants, after every turn
  // Sees each turn before it is replayed: slot 1 is as the turn found it, slot 0 as it left it.
  std::function<void(const gvg::Engine&, std::span<const SBattleCommandLog>)> onTurn;
};

struct Outcome {
  bool won = false, timeUp = false;
  int wavesWon = 0, turns = 0, falls = 0, continues = 0;
  std::vector<SAggregate> statistics;  // of the party, in its order
  std::int32_t hash = 0;               // of the end
  std::string fault;                   // the invariant that was broken, and when
};

Outcome fight(const Plan& plan);

// Teams of up to 13 with skills of all kinds, in a mission, a guild battle or the arena.
Plan randomPlan(std::uint32_t seed);

void printTurn(std::ostream& out, const gvg::Engine& engine, std::span<const SBattleCommandLog> entries);

}  // namespace simulator
