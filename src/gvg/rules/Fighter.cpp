/*
 * Answers what a fighter is worth just now, by reading its stored figures together with its list
 * of lasting effects. A Sort picks effects out of that list; strongest takes one of them, while
 * bonus adds them up once counts has ruled out the weaker doubles. valueOf lays such a bonus on
 * the stored figure. Nothing here changes the fighter.
 */
#include "gvg/rules/Fighter.h"

#include <bit>

namespace gvg {

bool Sort::has(const SEffect& effect) const {
  const EffectKind& kind = kindOf(effect);
  return kind.family == family && (kind.value & value) && (!scope || (kind.scope & scope));
}

bool counts(const Fighter& fighter, const SEffect& effect) {
  return std::ranges::none_of(fighter.effects(), [&](const SEffect& other) {
    // Equal amounts are settled by address, the earlier one winning, so that exactly one of a kind
    // counts. The effect must therefore be an element of the fighter's own list, not a copy.
    return other.m_eEffectID == effect.m_eEffectID &&
           (other.amount() > effect.amount() || (other.amount() == effect.amount() && &other < &effect));
  });
}

const SEffect* strongest(const Fighter& fighter, Sort sort) {
  const SEffect* best = nullptr;
  for (const SEffect& effect : fighter.effects())
    if (sort.has(effect) && (!best || effect.amount() > best->amount())) best = &effect;
  return best;
}

Bonus bonus(const Fighter& fighter, Sort sort) {
  Bonus sum;
  for (const SEffect& effect : fighter.effects())
    if (sort.has(effect) && counts(fighter, effect)) {
      // Effects of +20 and -50 percent come to -30, so that `on` turns 1000 into 700 before it
      // adds the points.
      const EffectKind& kind = kindOf(effect);
      (kind.measure == EffectKind::Percent ? sum.percent : sum.points) += Wide{kind.sign} * effect.amount();
    }
  return sum;
}

int valueOf(const Fighter& fighter, Aspects value) {
  const SBattleParam& p = fighter.param;
  switch (value) {
    case Aspect::HP:
      return p.bs.hp;
    case Aspect::Aura:
      return p.bs.op;
    case Aspect::MaxHP:
      return p.bs_max.hp;
    case Aspect::MaxAura:
      return p.bs_max.op;
    case Aspect::Strength:
      return bounded(p.btl_pow);
    case Aspect::Weapon:
      return bounded(p.equipAttack);
    case Aspect::Armour:
      return bounded(p.equipDefence);
    case Aspect::TargetPoints:
      return bounded(p.tgt_pts + bonus(fighter, {EffectKind::Aim}).points, -mostPoints);
    case Aspect::Charge:
      return bonus(fighter, {EffectKind::Change, value}).on(p.charge_mop);
    default:
      // The place of the bit is the index into st, so the aspect must be a single bit.
      return bonus(fighter, {EffectKind::Change, value}).on(p.bs.st[std::countr_zero(value)]);
  }
}

int maximumOf(const Fighter& fighter, Aspects pool) {
  return pool == Aspect::HP ? fighter.param.bs_max.hp : fighter.param.bs_max.op;
}

Attribute handOf(const Fighter& fighter, Aspects which) {
  // A new hand takes the place of an older one, so there are two at most, and the innate one has to wait.
  const SEffect* change = nullptr;
  for (const SEffect& effect : fighter.effects())
    if (Sort{EffectKind::NewHand, which}.has(effect) && (!change || change->innate())) change = &effect;
  if (change) return static_cast<Attribute>(kindOf(*change).scope);
  if (which == Aspect::SkillHand) return Own;
  const int own = fighter.param.attackAttr;
  return own >= Stone && own <= Paper ? static_cast<Attribute>(own) : Nothing;
}

}  // namespace gvg
