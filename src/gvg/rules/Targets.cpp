/*
 * Finds whom a line reaches. Search first gathers fighters by team and state, then applies the
 * line's filters from left to right, each working on what the one before it left. A target may
 * turn from a fighter into one of its commands and back, and a choice also sets the order of the
 * list, so the order of filters matters. Dice are optional: without them, a choice by chance can
 * leave all candidates in the list.
 */
#include "gvg/rules/Targets.h"

namespace gvg {
namespace {

using Filter = Master::Filter;
using K = FilterKind;

bool isAffected(const Fighter& fighter, const FilterKind& filter) {
  return std::ranges::any_of(fighter.effects(), [&](const SEffect& effect) {
    const EffectKind& kind = kindOf(effect);
    // The filter counts scopes from 1, as its 0 stands for any scope.
    return kind.isAbout(filter.value, filter.sign) &&
           (!filter.number || static_cast<int>(kind.scope) + 1 == filter.number);
  });
}

class Search {
 public:
  Search(const Aim& aim, const Master::Line& line) : aim_(aim), actor_(aim.actor) {
    gather(line);
    for (const Filter& filter : line.filters) {
      const FilterKind& kind = filterKind(filter.kind);
      // Families are told apart by their order in the enumeration, so a new one must be put into
      // the right range. Negation has a say only in the last branch.
      if (kind.family >= K::NextCommands)
        toCommands(kind, filter);
      else if (kind.family >= K::Random)
        choose(kind, filter.value > 0 ? filter.value : kind.number);
      else if (kind.family == K::Row)
        keepRow(kind.number);
      else
        found.keep([&](const Target& t) { return holds(kind, filter.value, *t.fighter) != kind.negated; });
    }
  }

  Targets found;

 private:
  void gather(const Master::Line& line) {
    TeamKind team = teamKind(line.team);
    // A line meant for the actor itself isn't misled by charm or confusion, and reaches the actor
    // even as a support member.
    const bool aimsAtSelf = std::ranges::any_of(line.filters, [](const Filter& filter) {
      const FilterKind& kind = filterKind(filter.kind);
      return kind.family == K::Self && !kind.negated;
    });
    if (!aim_.isPassive && !aimsAtSelf) mislead(team);
    for (const Fighter& fighter : aim_.battle.fighters()) {
      // Passives gather the fallen as well, whatever the team says.
      const bool state = fighter.isAlive() ? team.living : team.fallen || aim_.isPassive;
      const bool reached = !fighter.isSupport() || team.support || (aimsAtSelf && &fighter == &actor_);
      if (state && reached && isOn(team.side, fighter)) found.add({&fighter, 0, ETargetReason::eNormal});
    }
  }

  void mislead(TeamKind& team) {
    // Charm comes before confusion when the line is aimed at foes. A charmed actor's line for
    // friends can still be confused.
    if (team.side == TeamKind::Foes && ailment(actor_, Aspect::Charm)) {
      team.side = TeamKind::Friends;
    } else if ((team.side == TeamKind::Foes || team.side == TeamKind::Friends) &&
               ailment(actor_, Aspect::Confusion)) {
      team.side = TeamKind::Both;
      confused_ = true;
    }
  }

  bool isOn(TeamKind::Side side, const Fighter& fighter) const {
    // Red and Blue are fixed teams, with team 0 as Red, while the other sides are seen from the
    // actor.
    return side == TeamKind::Both || side == (fighter.team() == 0 ? TeamKind::Red : TeamKind::Blue) ||
           side == (areFoes(fighter, actor_) ? TeamKind::Foes : TeamKind::Friends) ||
           (side == TeamKind::Self && &fighter == &actor_);
  }

  bool holds(const FilterKind& kind, int value, const Fighter& fighter) const {
    const SBattleParam& p = fighter.param;
    switch (kind.family) {
      case K::Self:
        return &fighter == &actor_;
      case K::OfAttribute:
        return handOf(fighter) == kind.number;
      case K::OfType:
        return p.charaType0 == value || p.charaType1 == value || p.charaType2 == value;
      case K::Alive:
        return fighter.isAlive();
      case K::Affected:
        return isAffected(fighter, kind);
      case K::Level:
        return p.level == value;
      case K::LevelAbove:
        return p.level > value;
      case K::Turn:
        return turnsPlayed(aim_.battle) == value;
      case K::TurnAbove:
        return turnsPlayed(aim_.battle) > value;
      default:
        // Families without a test let everyone pass, or nobody when negated.
        return true;
    }
  }

  // An empty row gives the other one.
  void keepRow(int position) {
    auto inRow = [&](const Target& t) { return t.fighter->param.position == position; };
    if (found.any(inRow)) found.keep(inRow);
  }

  // Who is chosen before the others: foes in the spotlight, then the player's choice where it has a say.
  int precedence(const FilterKind& kind, const Fighter& fighter) const {
    const bool foe = areFoes(fighter, actor_);
    // Confusion takes away both the spotlight's pull and the player's choice.
    if (confused_) return 0;
    if (foe && strongest(fighter, {EffectKind::Spotlight})) return 2;
    // The chosen fighter gives 1, below the spotlight's 2. A chosen foe counts only for attacks, a
    // chosen friend for any kind.
    return fighter.id() == aim_.chosen && (!foe || kind.family == K::Attack);
  }

  // A higher rank is chosen first. Target points are multiplied so that one more of them outweighs
  // any difference in the other value that is below 2 * mostPoints.
  static Wide rank(const FilterKind& kind, const Fighter& fighter) {
    const Wide has = valueOf(fighter, kind.value);
    if (kind.family == K::Ranked) return kind.sign * has;
    if (kind.family == K::Needy) {
      const int most = maximumOf(fighter, kind.value);
      // The share that is missing, in millionths: 300 of 400 gives 250000. A maximum of 0 counts
      // as no need.
      return most ? (most - has) * 1'000'000 / most : 0;
    }
    // Among equal target points: the one nearest to falling, or with the most aura to lose.
    return Wide{valueOf(fighter, Aspect::TargetPoints)} * 2 * mostPoints +
           (kind.value == Aspect::HP ? -has : has);
  }

  void choose(const FilterKind& kind, int count) {
    // Attacks stay with the front row as long as somebody alive among the targets stands there.
    if (kind.family == K::Attack &&
        found.any([](const Target& t) { return t.fighter->isInFront() && t.fighter->isAlive(); }))
      keepRow(0);
    const bool byChance = confused_ || kind.family == K::Random || kind.family == K::RandomCommand;
    struct Ranked {
      Target target;
      int precedence;
      Wide rank;
    };
    Few<Ranked, maxCommands> ranks;
    int certain = 0;
    for (Target target : found) {
      const int first = precedence(kind, *target.fighter);
      certain += first > 0;
      // A choice by rank leaves the earlier reason in place for those without precedence.
      if (first || byChance) target.reason = first ? ETargetReason::eTargeted : ETargetReason::eRandom;
      // By chance, each target draws a number as its rank, so sorting shuffles those of equal
      // precedence.
      ranks.add({target, first,
                 !byChance   ? rank(kind, *target.fighter)
                 : aim_.dice ? aim_.dice->roll(1 << 30)
                             : 0});
    }
    ranks.sort([](const Ranked& a, const Ranked& b) {
      return std::tie(a.precedence, a.rank) > std::tie(b.precedence, b.rank);
    });
    // Without dice nobody can say who will be drawn, so all candidates stay: 1 of 4 by chance
    // gives 4 targets marked as random. If those with precedence already fill the count, the cut
    // is certain and is made.
    if (!byChance || aim_.dice || certain >= count) ranks.cut(count);
    found.cut(0);
    for (const Ranked& one : ranks) found.add(one.target);
  }

  void toCommands(const FilterKind& kind, const Filter& filter) {
    // A copy, as `found` is emptied and filled again from it.
    const Targets before = found;
    found.cut(0);
    auto add = [&](Target target, bool onlyOne) {
      if (!onlyOne || !found.any([&](const Target& t) { return t.fighter == target.fighter; }))
        found.add(target);
    };
    // Back from commands to fighters, each of them once and with the reason it had first.
    if (kind.family == K::Owners) {
      for (const Target& target : before) add({target.fighter, 0, target.reason}, true);
      return;
    }
    // Commands are the outer loop, so the result keeps their order, and the cut below takes the
    // first of them. A target that already has a command can only match that one again. `types`
    // has a bit for each cmd_type: 5 admits types 0 and 2.
    for (const SBattleCommand& command : aim_.commands)
      for (const Target& target : before)
        if (command.id != aim_.own && kind.types >> command.cmd_type & 1 &&
            (target.command ? target.command == command.id : target.fighter->id() == command.avatar_id))
          add({target.fighter, command.id, target.reason}, kind.family == K::NextCommands);
    // Without a number in the kind all matching commands stay, even if the filter has a value.
    if (!kind.number) return;
    const int count = filter.value > 0 ? filter.value : kind.number;
    kind.family == K::RandomCommand ? choose(kind, count) : found.cut(count);
  }

  const Aim& aim_;
  const Fighter& actor_;
  bool confused_ = false;
};

}  // namespace

Targets Aim::find(const Master::Line& line) const { return Search(*this, line).found; }

}  // namespace gvg
