/*
 * Chooses the next command for the fighters outside team 0 by a greedy estimate. The leader that
 * byHand returns walks through the fighters, prices each command they could give against each
 * target, and settles on the best one of the first fighter who has anything worth doing. A command
 * is priced by adding up its effects over the targets of its lines, each effect in points of
 * damage. Nothing is kept between calls, so the state of the engine alone decides.
 */
#include "gvg/rules/Commands.h"
#include "gvg/rules/Strike.h"
#include "tools/simulator/GoodPlayer.h"

namespace simulator {
namespace {

using Id = EBattleCommandID;

// What an effect is worth to its giver, in points of damage.
double worthOf(const gvg::View& view, const gvg::Deed& deed, const gvg::Target& target,
               const gvg::Effect& effect) {
  using A = gvg::Aspect;
  using K = gvg::EffectKind;
  const K& kind = gvg::effectKind(effect.kind);
  const gvg::Fighter& fighter = *target.fighter;
  const double health = 1. * fighter.param.bs.hp / fighter.param.bs_max.hp,
               attack = fighter.param.equipAttack + gvg::valueOf(fighter, A::Power);
  // The target's waiting command may not be found, so this can be the end of the list. Only
  // Acceleration reads it, and it checks for that first.
  const auto next = std::ranges::find(view.commands(), target.command, &SBattleCommand::id);
  // Effects with a negative sign count only on foes, the others only on friends. So a command that
  // would heal a foe gains nothing from it.
  if ((kind.sign < 0) != gvg::areFoes(deed.actor, fighter)) return 0;
  switch (kind.family) {
    case K::Damage:
    case K::DirectDamage:
    case K::Absorption:
      if (kind.value != A::HP) return 0;
      // The weaker the target, the more a hit counts: 100 points are worth 100 at full health and
      // 115 at half.
      return gvg::reckon(view.battle, {deed, fighter}, effect).points * (1.3 - 0.3 * health);
    case K::Recovery:
    case K::Regeneration:
      return kind.value == A::HP && health < 0.45 ? 4 * attack : 0;
    case K::Change:
    case K::Dealt:
      if (std::ranges::count(fighter.effects(), effect.kind, &SEffect::m_eEffectID)) return 0;
      return effect.amount * attack / 50;
    case K::Delay:
      return effect.amount * attack / 10;
    case K::Acceleration:  // of what wouldn't come at once anyway
      return next != view.commands().end() && next->trgTurn > view.battle.turn + 1 ? attack / 3 : 0;
    default:
      return 0;
  }
}

double worthOf(const gvg::View& view, const gvg::Fighter& actor, const SBattleCommand& wish) {
  const gvg::Deed deed = gvg::deedOf(view.master, actor, wish);
  double sum = 0;
  gvg::forEachLine(view.master, *gvg::infoOf(actor, wish.cmd_id), [&](const gvg::Master::Line& line) {
    // A target picked at random counts half, since the strike may well go to somebody else.
    for (const gvg::Target& target : view.aim(actor, wish).find(line))
      for (const gvg::Effect& effect : line.effects)
        sum += line.strikes * worthOf(view, deed, target, effect) /
               (target.reason == ETargetReason::eRandom ? 2 : 1);
  });
  return sum;
}

}  // namespace

// The command that does most for each turn until it comes.
Plan::Leader byHand(std::shared_ptr<const gvg::Master> master, bool aims) {
  return [=](const gvg::Engine& engine) {
    const gvg::View view(*master, engine.context(1), engine.context(0));
    for (const gvg::Fighter& actor : view.battle.fighters()) {
      SBattleCommand best;
      double most = 0;
      for (const Id id : {Id::eNormalAttack, Id::eSkill1, Id::eSkill2, Id::eSkill3, Id::eSpecialCard}) {
        const gvg::Terms terms = view.terms(actor, id);
        if (actor.team() == 0 || !gvg::fights(actor) || terms.reasons) continue;
        for (const gvg::Fighter& target : view.battle.fighters()) {
          const SBattleCommand wish{actor.id(), aims ? target.id() : 0, id};
          // Dividing by the delay lets quick commands win: 300 points after 3 turns make 100 a
          // turn and lose to 150 after 1.
          const double worth = worthOf(view, actor, wish) / terms.delay;
          if (worth > most) most = worth, best = wish;
        }
      }
      // Leaves at the first fighter with something to do. The others get their turn when the
      // leader is asked again.
      if (most > 0) return best;
    }
    return SBattleCommand{};
  };
}

}  // namespace simulator
