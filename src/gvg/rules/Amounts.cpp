/*
 * Works out what an effect amounts to when one fighter strikes another. `measure` gives the bare
 * amount, and `reckon` puts the edge of attributes, bonuses, weakness and rows on top. The
 * attribute and the edge of a strike both rest on `handIn`, so they agree. The fighters and the
 * battle are only read.
 */
#include "gvg/rules/Strike.h"

namespace gvg {
namespace {

using K = EffectKind;

constexpr int mostAttack = 99'999;  // its square times any amount still fits

// Types 1 to 6 pick one of six neighbouring aspect bits from `Technique` up, and type 0 leaves
// that pick to the fighter's `dmgCalcType`. Weapon 200 and value 300 with an `equipAdjust2` of
// 1500 give 500 * 1500 / 1000 = 750.
Wide attackOf(const Fighter& fighter, int type) {
  const SBattleParam& p = fighter.param;
  const Wide value = type == 0    ? valueOf(fighter, Aspect::Technique << bounded(p.dmgCalcType, 0, 5))
                     : type <= 6  ? valueOf(fighter, Aspect::Technique << (type - 1))
                     : type <= 12 ? Wide{4} * bounded(p.qel.m_params[type - 7])
                                  : valueOf(fighter, Aspect::Strength) / 10;
  return bounded((valueOf(fighter, Aspect::Weapon) + value) * p.equipAdjust2 / 1000, 0, mostAttack);
}

Wide defenceOf(const Fighter& fighter, int type) {
  if (type == 0) return 0;
  return valueOf(fighter, Aspect::Armour) + valueOf(fighter, type == 1 ? Aspect::Toughness : Aspect::Mental);
}

// Any of the seven but `Own`.
Attribute handIn(const Strike& strike, const Effect& effect) {
  // A skill's own hand goes first, then the effect's attribute, then the actor's hand; `Own` means
  // that the next is asked.
  const Fighter& actor = strike.deed.actor;
  Attribute hand = strike.deed.kind == Deed::Skill ? handOf(actor, Aspect::SkillHand) : Own;
  if (hand == Own) hand = static_cast<Attribute>(effect.attribute);
  return hand == Own ? handOf(actor) : hand;
}

Reckoning::Edge edgeOf(Attribute hand, Attribute against) {
  // Attributes 0 to 2 form a ring in which each beats the next: 2 beats 0, as (2 + 1) % 3 is 0,
  // while 0 against 2 is poor. Hands above `Nothing` name their edge outright, whatever the target
  // holds.
  if (hand > Nothing) return hand == Advantage ? Reckoning::Good : Reckoning::Poor;
  if (hand == Nothing || against >= Nothing || hand == against) return Reckoning::Even;
  return (hand + 1) % 3 == against ? Reckoning::Good : Reckoning::Poor;
}

}  // namespace

Attribute attributeOf(const Strike& strike, const Effect& effect) {
  const Attribute hand = handIn(strike, effect), against = handOf(strike.target);
  if (hand <= Nothing) return hand;
  // Finds the attribute that would have earned the named edge: against 0, `Advantage` gives 2,
  // which beats 0, and its opposite gives 1, which loses to it.
  return against >= Nothing ? Nothing : static_cast<Attribute>((against + (hand == Advantage ? 2 : 1)) % 3);
}

unsigned harmOf(const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  switch (kind.family) {
    case K::Damage:
    case K::Absorption:
      return kind.value == Aspect::HP ? 1u << attributeOf(strike, effect) : Harm::AuraDamage;
    case K::Change:
    case K::Taken:
      return kind.sign < 0 ? Harm::Debuff : 0u;
    case K::Ailment:
    case K::AnyAilment:
    case K::Fuse:
      return Harm::Ailment;
    default:
      return 0;
  }
}

int measure(const SBattleContext& battle, const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  const Fighter &actor = strike.deed.actor, &target = strike.target;
  const Wide amount = effect.amount;
  switch (kind.measure) {
    case K::OfAttack: {
      const bool isMet = kind.family == K::Damage || kind.family == K::Absorption;
      // An amount of 100 with attack 1000 and defence 500 gives 100 * 1,000,000 / (100 * 2000) =
      // 500, and 1000 without defence. Attack 0 is kept out, since the divisor would be 0 too when
      // there is no defence.
      const Wide a = attackOf(actor, effect.attack), d = isMet ? defenceOf(target, effect.defence) : 0;
      return a ? bounded(amount * a * a / (100 * (a + 2 * d))) : 0;
    }
    case K::OfStrength:
      return bounded(amount * valueOf(actor, Aspect::Strength) / 100);
    case K::OfCurrent:
      return bounded(amount * valueOf(target, kind.value) / 100);
    case K::OfMaximum:
      return bounded(amount * maximumOf(target, kind.value) / 100);
    case K::OfOwnMaximum:
      return bounded(amount * maximumOf(actor, kind.value) / 100);
    case K::PerTurn:
      return bounded(amount * turnsPlayed(battle));
    default:
      return effect.amount;
  }
}

Reckoning reckon(const SBattleContext& battle, const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  const Deed& deed = strike.deed;
  Reckoning result{.attribute = attributeOf(strike, effect)};
  const unsigned scope = 1u << result.attribute;
  Wide points = measure(battle, strike, effect);

  // Points that are named are dealt as they are named.
  if (kind.measure == K::OfAttack) {
    result.edge = edgeOf(handIn(strike, effect), handOf(strike.target));
    points = points *
             (result.edge == Reckoning::Good   ? betterHand
              : result.edge == Reckoning::Poor ? worseHand
                                               : 100) /
             100;
    if (kind.value == Aspect::HP) points = bonus(deed.actor, {K::Dealt, deed.damage(), scope}).on(points);
    if (const SEffect* weak = ailment(deed.actor, Aspect::Weakness))
      points = points * (100 - std::min(weak->amount(), 100)) / 100;
    // Counts once for each of the two who stands behind: 1000 becomes 750, and 562 when both do.
    // Each step drops its fraction, so another order of steps can give another result.
    for (const Fighter* fighter : {&deed.actor, &strike.target})
      if (!fighter->isInFront() && !deed.isLong) points = points * 3 / 4;
  }
  if (kind.value == Aspect::HP && kind.family != K::DirectDamage)
    points = bonus(strike.target, {K::Taken, deed.damage(), scope}).off(points);
  // At least 1 point remains, even when a weakness of 100 has brought it to 0.
  result.points = bounded(points, 1);
  return result;
}

}  // namespace gvg
