/*
 * Finds the next command for a fighter that no player steers. askAI goes through the live
 * fighters, passes over those that aren't due, and lets choose weigh five choices: base weights
 * plus those of each judgement that holds, with impossible or wasted ones set to zero. The draw is
 * reckoned from the battle's seeds and state and changes neither, so the same state gives the same
 * choice. A command is returned only if the battle as shown allows it too.
 */
#include "gvg/rules/Commands.h"
#include "tables/ids/Values.h"

// The AI decides by the live slot alone, so its choice doesn't depend on how far the turn has been shown.
namespace gvg {
namespace {

using Judgement = Master::Judgement;
using enum EBattleCommandID;

// Matched by index with the weights in aiParam and in the judgements, so the order must be the
// same in all three.
constexpr EBattleCommandID choices[] = {eAI_NormalAttack, eAI_Skill1, eAI_Skill2, eAI_Skill3, eNull};

bool hasAtMost(const Fighter& fighter, int percent) {
  // Multiplies instead of dividing, so nothing is rounded: 1 of 3 is not at most 33 percent, as
  // 100 is more than 99.
  return Wide{fighter.param.bs.hp} * 100 <= Wide{fighter.param.bs_max.hp} * percent;
}

bool anyFriend(const SBattleContext& battle, const Fighter& fighter, auto holds) {
  return std::ranges::any_of(battle.fighters(), [&](const Fighter& other) {
    return !areFoes(other, fighter) && !other.isSupport() && holds(other);
  });
}

bool holds(const Judgement& judgement, const SBattleContext& battle, const Fighter& fighter) {
  const int value = judgement.value;
  switch (judgement.kind) {
    case Judgement::OwnHPAtMost:
      return hasAtMost(fighter, value);
    case Judgement::OwnHPAbove:
      return !hasAtMost(fighter, value);
    case Judgement::FromTurn:
      return turnsPlayed(battle) >= value;
    case Judgement::EveryTurns:
      // The first test prevents a division by zero. A value of 3 holds at 0, 3 and 6 turns played.
      return value > 0 && turnsPlayed(battle) % value == 0;
    case Judgement::FriendHPAtMost:
      return anyFriend(battle, fighter, [&](const Fighter& f) { return f.isAlive() && hasAtMost(f, value); });
    case Judgement::FriendDown:
      return anyFriend(battle, fighter, [](const Fighter& f) { return !f.isAlive(); });
    case Judgement::AuraAtLeast:
      return fighter.param.bs.op >= value;
    default:
      return true;
  }
}

// A cure is kept until somebody needs it, as its weight can't know in which place the player has put it.
bool isWasted(const SBattleContext& battle, const Fighter& fighter, EBattleCommandID id) {
  return infoOf(fighter, id)->cmd_type == Table::eID_CommandType::eSkillRecover &&
         !anyFriend(battle, fighter,
                    [](const Fighter& f) { return hasAtMost(f, 80) || ailment(f, Aspect::Ailments); });
}

EBattleCommandID choose(const Master& master, const SBattleContext& battle, const Fighter& fighter) {
  if (anyFriend(battle, fighter, [&](const Fighter& rear) { return hasAsked(fighter, rear); }))
    return eAI_PositionChange;

  std::array<Wide, std::size(choices)> weights;
  std::copy_n(fighter.param.aiParam.begin() + 1, weights.size(), weights.begin());
  for (const Judgement& judgement : master.judgements[fighter.param.aiType])
    if (holds(judgement, battle, fighter))
      for (std::size_t i = 0; i < weights.size(); ++i) weights[i] += judgement.weights[i];
  Wide sum = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    const EBattleCommandID id = choices[i];
    // Judgements can push a weight below zero. Doing nothing has no terms to meet, so eNull is
    // spared the other tests.
    if (weights[i] < 0 ||
        (id != eNull && (termsOf(master, battle, fighter, id).reasons || isWasted(battle, fighter, id))))
      weights[i] = 0;
    sum += weights[i];
  }
  // With no weight left there is nothing to draw, and the remainder below would divide by zero.
  if (!sum) return eNull;

  std::uint64_t lot = 0;
  for (const Wide part : {Wide{battle.rSeed}, Wide{battle.rSeedAI}, Wide{battle.turn}, fighter.id(),
                          Wide{fighter.param.aggregate[EAggregateIndex::ePlayerGotCommand]}})
    lot = stir(lot + static_cast<std::uint64_t>(part));
  std::size_t chosen = 0;
  // With weights 50, 30, 0, 0, 20 and a remainder of 85, what is left falls to 35 and 5, passes
  // both zeros and stops at the 20, which is eNull. The remainder is below the sum, so the walk
  // ends inside the array.
  for (Wide left = static_cast<Wide>(lot % static_cast<std::uint64_t>(sum)); left >= weights[chosen];)
    left -= weights[chosen++];
  return choices[chosen];
}

}  // namespace

std::optional<SBattleCommand> askAI(const View& view, int progress, int team) {
  // The end of a turn still belongs to it: a wait of 2,000 is two whole turns.
  const Wide now = Wide{1000} * std::max(0, view.live.turn - 1) + std::clamp(progress, 0, 999);
  for (const Fighter& fighter : view.live.fighters()) {
    const SBattleParam& p = fighter.param;
    const bool isPlayed = p.isAutoMode || !p.isOnline || fighter.isSupport();
    // A team of 0 or 1 asks for that team alone, and another value, such as -1, for both.
    if (!isPlayed || team == 1 - fighter.team() || !fighter.isAlive() || now < p.work[ReadyAt] ||
        std::ranges::count(view.commands(), fighter.id(), &SBattleCommand::avatar_id) >= p.addCmdCount)
      continue;
    const Fighter* shown = view.battle.find(fighter.id());
    const EBattleCommandID id = choose(view.master, view.live, fighter);
    // If the shown battle doesn't allow the choice yet, the next fighter is tried.
    if (shown && id != eNull && !view.terms(*shown, id).reasons) return SBattleCommand{fighter.id(), 0, id};
  }
  return {};
}

}  // namespace gvg
