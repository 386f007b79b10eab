#include "gvg/rules/Strike.h"
#include "tables/ids/Skills.h"

// Effects that last: how they come, wear out, and are taken away.
namespace gvg {
namespace {

using K = EffectKind;
using enum EAggregateIndex;

// A fighter has of each kind one that is innate, one for the whole battle and one for a while, so that a weak
// lasting one is back when a strong short one ends. Of hands, the newest takes the place of any other.
const SEffect* rivalOf(const Fighter& fighter, const SEffect& effect) {
  const EffectKind& kind = kindOf(effect);
  for (const SEffect& other : fighter.effects()) {
    const bool same = kind.family == K::NewHand
                          ? Sort{K::NewHand, kind.value}.has(other)
                          : other.m_eEffectID == effect.m_eEffectID && !other.end() == !effect.end();
    if (same && other.innate() == effect.innate()) return &other;
  }
  return nullptr;
}

bool put(Play& play, const Fighter& fighter, const SEffect& effect) {
  const SEffect* rival = rivalOf(fighter, effect);
  if (!rival) return play.addEffect(fighter, effect);
  // A second bomb must not give the first a longer fuse.
  const K::Family family = kindOf(effect).family;
  if (family == K::Fuse || (family != K::NewHand && rival->amount() > effect.amount())) return false;
  play.replaceEffect(fighter, *rival, effect);
  return true;
}

SEffect lastingOf(const Play& play, const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  const Fighter& actor = strike.deed.actor;
  // What depends on the giver is settled now; the bearer's maximum and the turn are read when it works.
  const bool byGiver = kind.measure == K::OfAttack || kind.measure == K::OfStrength;
  int amount = byGiver ? measure(play.battle, strike, effect) : effect.amount;
  if (kind.family == K::Regeneration)
    amount = bonus(actor, {K::Change, kind.value == Aspect::HP ? Aspect::Healing : Aspect::AuraHealing})
                 .on(amount);

  int turns = kind.family == K::Fuse ? std::max(1, effect.turns) : effect.turns, uses = effect.uses;
  // What works once a turn is used up by the turns.
  if (uses &&
      (kind.family == K::Regeneration || kind.isAbout(Aspect::Poison | Aspect::Curse | Aspect::Burn, -1))) {
    turns = turns ? std::min(turns, uses) : uses;
    uses = 0;
  }
  const int now = turnsPlayed(play.battle);
  return {actor.id(),
          effect.kind,
          now,
          effect.attribute,
          strike.deed.kind == Deed::Passive,
          {amount, turns ? now + turns : 0, uses}};
}

void countTurns(Play& play, const Deed& deed, const EffectKind& kind, int turns) {
  if (kind.family == K::Ailment) return play.count(deed.actor, ePlayerBuffStatusTurn, turns);
  if (kind.isAbout(Aspect::Values | Aspect::Damages, 0))
    play.count(deed.actor, kind.sign > 0 ? ePlayerBuffTurn : ePlayerDebuffTurn, turns);
}

bool resists(Play& play, const Fighter& fighter, Aspects which) {
  const Sort tolerances{K::Tolerance, which};
  const bool resisted = play.dice.percent(bonus(fighter, tolerances).percent);
  wearAll(play, fighter, tolerances);
  return resisted;
}

// Which effects a removal or an exchange takes.
auto takenBy(const Effect& effect) {
  return [&kind = effectKind(effect.kind)](const SEffect& e) {
    return !e.innate() && kindOf(e).isAbout(kind.value, kind.sign);
  };
}

}  // namespace

bool bestow(Play& play, const Strike& strike, const Effect& given) {
  Effect effect = given;
  if (effectKind(effect.kind).family == K::AnyAilment)
    effect.kind =
        static_cast<int>(Table::eM_EffectEEffectID::eEffectID_AddStatus_DeadlyPoison) + play.dice.roll(10);
  const EffectKind& kind = effectKind(effect.kind);
  const Fighter& target = strike.target;
  // What the fallen lose by falling they don't get from passives either.
  const bool clings = target.isAlive() || !kind.isAbout(Aspect::Ailments | Aspect::Fuses, -1);
  const bool holds = clings && !(kind.family == K::Ailment && resists(play, target, kind.value)) &&
                     put(play, target, lastingOf(play, strike, effect));
  if (holds && (kind.value & (Aspect::MaxHP | Aspect::MaxAura)))
    play.fitMaxima(target, strike.deed.kind == Deed::Passive);
  if (strike.deed.kind == Deed::Passive) return true;  // unseen, as it may reach everybody at once

  const Status& status = *statusOf(kind);
  if (status.hasIcon())
    play.show(EAvatarAction::eAvatarAction_Effect_Status_Add, &strike.deed.actor, &target,
              {effect.kind, holds});
  else if (holds)
    play.showOn(target, status.id);
  if (!holds) return false;
  play.tell(messagesOf(effect.kind).begins, &target);
  countTurns(play, strike.deed, kind, effect.turns);
  return true;
}

bool takeAway(Play& play, const Strike& strike, const Effect& effect) {
  if (!play.removeEffects(strike.target, takenBy(effect))) return false;
  play.fitMaxima(strike.target);
  play.showOn(strike.target, Status::Cure);
  play.tell(messagesOf(effect.kind).begins, &strike.target);
  return true;
}

bool exchange(Play& play, const Strike& strike, const Effect& effect) {
  const Fighter* both[] = {&strike.deed.actor, &strike.target};
  if (both[0] == both[1]) return false;
  Few<SEffect, maxEffects> taken[2];
  for (int i : {0, 1})
    play.removeEffects(*both[i], [&, isTaken = takenBy(effect)](const SEffect& e) {
      return isTaken(e) && (taken[i].add(e), true);
    });
  if (taken[0].empty() && taken[1].empty()) return false;
  for (int i : {0, 1}) {
    for (const SEffect& e : taken[1 - i]) put(play, *both[i], e);
    play.fitMaxima(*both[i]);
    play.showOn(*both[i], Status::Cure);
    play.tell(messagesOf(effect.kind).begins, both[i]);
  }
  return true;
}

void wear(Play& play, const Fighter& fighter, const SEffect& effect) {
  if (effect.uses() == 1) {
    play.tell(messagesOf(effect.m_eEffectID).ends, &fighter);
    play.removeEffects(fighter, [&](const SEffect& e) { return &e == &effect; });
  } else if (effect.uses() > 1) {
    SEffect worn = effect;
    --worn.m_param[2];
    play.replaceEffect(fighter, effect, worn);
  }
}

void wearAll(Play& play, const Fighter& fighter, Sort sort) {
  Few<const SEffect*, maxEffects> worked;
  for (const SEffect& effect : fighter.effects())
    if (effect.uses() && sort.has(effect) && counts(fighter, effect)) worked.add(&effect);
  for (const SEffect* effect : worked) wear(play, fighter, *effect);
}

}  // namespace gvg
