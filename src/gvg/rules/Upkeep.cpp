/*
 * Settles what a turn leaves behind for a fighter: upkeep first takes the losses from ailments and
 * then gives regeneration and charge to those still standing, while expire drops the effects whose
 * time is over. Both run before the turn counter moves on, so turnsPlayed doesn't yet include the
 * turn that is ending. The helpers change the fighter through Play, so each step sees the pools as
 * the step before left them.
 */
#include "gvg/rules/Strike.h"
#include "gvg/rules/Turn.h"

// What the end of a turn does to a fighter. Each step has a fixed number of entries, however many effects it
// sums, so that the ends of 26 fighters always fit into a log.
namespace gvg {
namespace {

using K = EffectKind;
using enum EAggregateIndex;
using enum EAvatarAction;

int lossBy(const Fighter& fighter, Aspects which, Aspects pool) {
  const SEffect* effect = ailment(fighter, which);
  return effect && effect->amount() ? bounded(Wide{effect->amount()} * maximumOf(fighter, pool) / 100, 1) : 0;
}

int regeneration(const SBattleContext& battle, const Fighter& fighter, Aspects pool) {
  Wide sum = 0;
  for (const SEffect& effect : fighter.effects())
    if (Sort{K::Regeneration, pool}.has(effect) && counts(fighter, effect)) {
      // Each share of the maximum is rounded down by itself: two effects of 5 percent on 1030 give
      // 51 + 51 = 102, not 103.
      const K::Measure measure = kindOf(effect).measure;
      const Wide amount = effect.amount();
      sum += measure == K::OfMaximum ? amount * maximumOf(fighter, pool) / 100
             : measure == K::PerTurn ? amount * turnsPlayed(battle)
                                     : amount;
    }
  return bounded(sum);
}

// Burns have no figure of their own.
void countAilments(Play& play, const Fighter& fighter) {
  if (!ailment(fighter, Aspect::Ailments)) return;
  // This needs the nine ailment bits from Poison on to be in the same order as both rows of
  // counters.
  for (int i = 0; i < 9; ++i)
    if (const SEffect* effect = ailment(fighter, Aspect::Poison << i)) {
      play.count(fighter, ePartyTotalTurn_GetDeadlyPoison + i);
      if (const Fighter* giver = play.battle.find(effect->avatar_id); giver && areFoes(*giver, fighter))
        play.count(*giver, ePartyTotalTurn_DeadlyPoison + i);
    }
}

void slip(Play& play, const Fighter& fighter) {
  const int poison = lossBy(fighter, Aspect::Poison, Aspect::HP),
            burn = lossBy(fighter, Aspect::Burn, Aspect::HP);
  // Past this line at least one loss is above zero, so the ailment looked up below exists. With
  // both, one wound carries the sum: the giver is the poison's, the message the burn's.
  if (!poison && !burn) return;
  wound(play, fighter,
        {.giver = play.battle.find(ailment(fighter, poison ? Aspect::Poison : Aspect::Burn)->avatar_id),
         .amount = {bounded(poison + burn)},
         .shown = eEffect_HPDamage_Slip,
         .message = burn ? Message::eBtlLog_Msg_SlipDamage_HP : Message::eBtlLog_Msg_SlipDamage_DeadlyPoison,
         .isStrike = false});
}

void mend(Play& play, const Fighter& fighter) {
  const SBattleParam& p = fighter.param;
  const int points = std::min(regeneration(play.battle, fighter, Aspect::HP), p.bs_max.hp - p.bs.hp);
  if (!points || ailment(fighter, Aspect::Burn)) return;
  play.setPool(fighter, Aspect::HP, p.bs.hp + points);
  play.show(eEffect_HPRecover, &fighter, &fighter, {points});
  play.tell(Message::eBtlLog_Msg_HPRecover_Regenerate, &fighter, points);
}

// The charge comes without a number; what regeneration and a curse make of it has one.
void charge(Play& play, const Fighter& fighter) {
  const int most = fighter.param.bs_max.op;
  const int charged = std::min(fighter.param.bs.op + valueOf(fighter, Aspect::Charge), most);
  const int more =
      regeneration(play.battle, fighter, Aspect::Aura) - lossBy(fighter, Aspect::Curse, Aspect::Aura);
  play.setPool(fighter, Aspect::Aura, charged + more);
  // Read back from the pool, so the figure is what really changed. With 95 of 100, a charge of 10,
  // regeneration 5 and a curse of 20, charged is 100, the pool ends at 85 and 15 is shown as
  // damage.
  const int points = fighter.param.bs.op - charged;
  if (!points) return;
  play.show(points > 0 ? eEffect_AuraRecover : eEffect_AuraDamage_Slip, &fighter, &fighter,
            {std::abs(points)});
  play.tell(points > 0 ? Message::eBtlLog_Msg_AuraRecover_Regenerate : Message::eBtlLog_Msg_SlipDamage_Curse,
            &fighter, std::abs(points));
}

}  // namespace

void upkeep(Play& play, const Fighter& fighter) {
  if (!fighter.isAlive()) return;
  play.narrate(fighter, false);
  countAilments(play, fighter);
  slip(play, fighter);
  // Both slip and setOff can fell the fighter, hence a check after each: the fallen must not be
  // mended or charged.
  if (fighter.isAlive()) setOff(play, fighter, 1);
  if (!fighter.isAlive()) return;
  mend(play, fighter);
  charge(play, fighter);
}

void expire(Play& play, const Fighter& fighter) {
  play.narrate(fighter, false);
  const bool any = play.removeEffects(fighter, [&](const SEffect& effect) {
    // An end of 0 means that the effect doesn't run out. With 2 turns played before this one, an
    // end of 3 goes now and an end of 4 stays.
    if (!effect.end() || effect.end() > turnsPlayed(play.battle) + 1) return false;
    if (fighter.isAlive()) play.tell(messagesOf(effect.m_eEffectID).ends, &fighter);
    return true;
  });
  if (any) play.fitMaxima(fighter);
}

}  // namespace gvg
