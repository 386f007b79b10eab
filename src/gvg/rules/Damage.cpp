/*
 * Turns a reckoned blow or a burst fuse into lost HP or aura. damage reckons the points, throws
 * for chance, wears the effects that took part and lets a barrier swallow its share; then drain
 * takes aura, or wound takes HP and hands a victim that is no longer alive to fall. setOff gathers
 * fuses into one such wound, and hasten either calls it or shortens the time that the fuses have
 * left.
 */
#include "gvg/rules/Strike.h"

namespace gvg {
namespace {

using K = EffectKind;
using enum EAggregateIndex;
using enum EAvatarAction;

void fall(Play& play, const Fighter& victim, const Wound& wound, int spared) {
  const bool bySlip = wound.shown == eEffect_HPDamage_Slip;
  const bool isFirst = !play.battle.res.work[SomebodyFell] &&
                       play.master.missions[play.battle.mis].kind == Master::Mission::Guild;
  play.setDown(victim, true);
  play.show(bySlip ? eSlip_Down : eDown, &victim);
  play.tell(
      bySlip ? Message::eBtlLog_Msg_UnableToFight_SlipDamage : Message::eBtlLog_Msg_UnableToFight_Dagame,
      &victim);
  if (isFirst) {
    play.showOn(victim, EEffectCreateType::eFirstDown);
    play.tell(Message::eBtlLog_Msg_FirstDown, &victim);
  }
  play.removeEffects(
      victim, [](const SEffect& e) { return kindOf(e).isAbout(Aspect::Ailments | Aspect::Fuses, -1); });
  // Asks afresh after each removal, since the removal changes the list that the pointer came from.
  while (const SBattleCommand* command = nextCommand(play.battle, victim, spared))
    play.removeCommand(*command, ECommandRemoveReason::eDead);

  play.count(victim, ePlayerDead);
  play.count(victim, ePartyDead);
  // A death without a giver, or by a friend's hand, counts for the victim but is nobody's kill.
  if (!wound.giver || !areFoes(*wound.giver, victim)) return;
  play.count(*wound.giver, ePlayerKills);
  if (wound.cause != Deed::Skill) return;
  play.count(*wound.giver, ePlayerSkillFinish);
  play.count(*wound.giver, ePartySkillFinish);
}

void countWound(Play& play, const Fighter& victim, const Wound& wound) {
  const int points = wound.amount.points;
  // The attribute is an offset from the Stone counter, so the counters must stand in the order of
  // the attributes. The next line does the same with the cause, and puts what lies beyond
  // Deed::Other under Other.
  play.count(victim, ePartyTotalDamage_Stone + wound.amount.attribute, points);
  play.count(victim, ePartyTotalDamage_NormalAttack + std::min<int>(wound.cause, Deed::Other), points);
  if (!wound.giver || !areFoes(*wound.giver, victim)) return;
  const Fighter& giver = *wound.giver;
  play.count(giver, ePlayerTotalDamage, points);
  if (!wound.isStrike) return;
  play.count(victim, ePlayerEnemyAttackCount);
  play.count(giver, ePlayerTotalHit);
  play.count(giver, ePartyTotalHit_Stone + wound.amount.attribute);
  // count adds, so a new record is entered as the difference: after a best of 120, a hit of 150
  // adds 30.
  if (const Wide more = Wide{points} - giver.param.aggregate[ePlayerMaxDamage]; more > 0)
    play.count(giver, ePlayerMaxDamage, more);
  if (!wound.isCritical) return;
  play.count(giver, ePlayerCritical);
  play.count(giver, ePartyCritical);
}

// What is left of the points behind the target's barrier.
int pastBarrier(Play& play, const Fighter& target, unsigned harm, int points) {
  // Just the strongest barrier that fits works against a blow. One of 130 swallows a blow of 100
  // whole and has 30 left; of the next 100 it stops 30, and 70 go through.
  const SEffect* barrier = strongest(target, {K::Barrier, Aspect::Guard, harm});
  if (!barrier) return points;
  SEffect left = *barrier;
  const int swallowed = std::min(points, left.amount());
  left.m_param[0] -= swallowed;
  play.showOn(target, Status::Barrier);
  if (left.amount() == 0) {
    // Compares addresses, so that an equal barrier from another source stays.
    play.removeEffects(target, [&](const SEffect& e) { return &e == barrier; });
  } else {
    play.replaceEffect(target, *barrier, left);
    wear(play, target, *barrier);
  }
  return points - swallowed;
}

void drain(Play& play, const Strike& strike, int points, bool absorbs) {
  const Fighter &actor = strike.deed.actor, &target = strike.target;
  // Nobody loses more aura than they have, and an absorbing actor gains just what was lost.
  points = std::min(points, target.param.bs.op);
  play.setPool(target, Aspect::Aura, target.param.bs.op - points);
  if (absorbs) play.setPool(actor, Aspect::Aura, actor.param.bs.op + points);
  play.show(absorbs ? eEffect_AuraDamage_Absorption : eEffect_AuraDamage, &actor, &target, {points});
  play.tell(absorbs ? Message::eBtlLog_Msg_Absorption_Aura : Message::eBtlLog_Msg_Damage_Aura, &target,
            points);
}

}  // namespace

void wound(Play& play, const Fighter& victim, const Wound& wound, int spared) {
  const int points = wound.amount.points;
  play.setPool(victim, Aspect::HP, victim.param.bs.hp - points);
  // damage sets this kind of display only together with a giver, so the pointer is not null here.
  // The giver gains the full points, even if the victim had fewer HP left.
  if (wound.shown == eEffect_HPDamage_Absorption)
    play.setPool(*wound.giver, Aspect::HP, wound.giver->param.bs.hp + points);
  play.show(wound.shown, wound.isStrike ? wound.giver : &victim, &victim,
            {points, wound.isCritical, wound.amount.edge});
  play.tell(wound.isCritical ? Message::eBtlLog_Msg_Damage_HP_Critical : wound.message, &victim, points);
  // Wounds from passives stay out of the damage counts, though a death from one is still counted
  // in fall.
  if (wound.cause != Deed::Passive) countWound(play, victim, wound);

  if (!victim.isAlive()) return fall(play, victim, wound, spared);
  // Only a strike that costs HP wakes a sleeper: a slip, a fuse or a blow that a barrier swallowed
  // whole does not.
  if (wound.isStrike && points > 0 && play.removeEffects(victim, [](const SEffect& e) {
        return Sort{K::Ailment, Aspect::Sleep}.has(e);
      }))
    play.tell(Message::eBtlLog_Msg_AddStatus_Sleep_Disappear_Turn, &victim);
}

bool damage(Play& play, const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  const Deed& deed = strike.deed;
  const Fighter &actor = deed.actor, &target = strike.target;
  Effect thrown = effect;
  // An amount of 4 becomes 1, 2, 3 or 4; an amount below 1 becomes 1.
  if (kind.measure == K::UpTo) thrown.amount = 1 + play.dice.roll(std::max(1, effect.amount));
  Wound blow{&actor, reckon(play.battle, strike, thrown), deed.kind};
  const unsigned harm = harmOf(strike, effect), scope = 1u << blow.amount.attribute;
  int& points = blow.amount.points;

  if (kind.measure == K::OfAttack) {
    // Each 10 points of Sense above the target's add one percent to the basic 5: 400 against 50
    // gives 5 + 35 = 40. Less Sense than the target's costs nothing.
    const int keener = std::max(0, valueOf(actor, Aspect::Sense) - valueOf(target, Aspect::Sense));
    blow.isCritical = kind.value == Aspect::HP && play.dice.percent(5 + keener / 10);
    // 200 points become 190 to 210, or 285 to 315 when critical. The product is taken in Wide
    // before the division, and at least 1 point remains.
    points = bounded(Wide{points} * (blow.isCritical ? 150 : 100) * (95 + play.dice.roll(11)) / 10'000, 1);
    // The effects are worn only after reckon has counted them; sooner, one on its last use could
    // be gone before it did its work.
    if (kind.value == Aspect::HP) wearAll(play, actor, {K::Dealt, deed.damage(), scope});
    wearAll(play, actor, {K::NewHand, deed.kind == Deed::Skill ? Aspect::SkillHand : Aspect::Hand});
    wearAll(play, actor, {K::Ailment, Aspect::Weakness});
  }
  if (harm & Harm::HPDamage) wearAll(play, target, {K::Taken, deed.damage(), scope});
  if (harm) points = pastBarrier(play, target, harm, points);

  // Without a living actor other than the target, the blow still lands, but as plain damage.
  const bool absorbs = kind.family == K::Absorption && &actor != &target && actor.isAlive();
  if (kind.value == Aspect::Aura) return drain(play, strike, points, absorbs), true;
  // A burn keeps the actor from gaining HP, and the blow is then shown as a plain one. Absorbed
  // aura has left above, so a burn does not hinder it.
  if (absorbs && !ailment(actor, Aspect::Burn))
    blow.shown = eEffect_HPDamage_Absorption, blow.message = Message::eBtlLog_Msg_Absorption_HP;
  wound(play, target, blow, deed.command);
  return true;
}

bool setOff(Play& play, const Fighter& fighter, int within, int morePoints, int spared) {
  Wide points = morePoints;
  std::int64_t giver = 0;
  // The condition also sums the points, so it must be asked just once for each effect. Bombs that
  // burst together make one wound, whose giver is that of the last fuse found.
  const bool any = play.removeEffects(fighter, [&](const SEffect& e) {
    if (kindOf(e).family != K::Fuse || e.end() - turnsPlayed(play.battle) > within) return false;
    points +=
        kindOf(e).measure == K::OfMaximum ? Wide{e.amount()} * fighter.param.bs_max.hp / 100 : e.amount();
    giver = e.avatar_id;
    return true;
  });
  if (!any) return false;
  play.showOn(fighter, EEffectCreateType::eBomb);
  wound(play, fighter,
        {.giver = play.battle.find(giver),
         .amount = {bounded(points, 1)},
         .message = Message::eBtlLog_Msg_CountDown_HPDamage,
         .isStrike = false},
        spared);
  return true;
}

bool hasten(Play& play, const Strike& strike, const Effect& effect) {
  const Fighter& target = strike.target;
  // With INT32_MAX as the limit every fuse goes off, however long it still had. The effect's own
  // amount is added once: a bomb of 300 and an amount of 5 make 305.
  if (effectKind(effect.kind).family == K::SettingOff)
    return setOff(play, target, INT32_MAX, effect.amount, strike.deed.command);
  const int now = turnsPlayed(play.battle);
  bool any = false;
  for (const SEffect& fuse : target.effects())
    if (kindOf(fuse).family == K::Fuse) {
      SEffect shorter = fuse;
      // No fuse gets an end before the next turn: at 4 turns played, an end of 7 hastened by 5
      // becomes 5, not 2.
      shorter.m_param[1] = std::max(now + 1, fuse.end() - effect.amount);
      play.replaceEffect(target, fuse, shorter);
      play.show(eAvatarAction_Effect_Status_Add, &strike.deed.actor, &target, {fuse.m_eEffectID, 1});
      play.tell(Message::eBtlLog_Msg_CountDown_CountDown, &target, shorter.end() - now);
      any = true;
    }
  return any;
}

}  // namespace gvg
