/*
 * Gives back HP, aura and uses of skills, and raises the fallen. recover works out the points from
 * the giver's bonus, then hands them to revive or straight to the pool. Changes go through Play
 * first, and the fighter is read again afterwards for what it really got.
 */
#include "gvg/rules/Strike.h"

namespace gvg {

using K = EffectKind;
using enum EAvatarAction;

void revive(Play& play, const Fighter& fighter, const Fighter& giver, int hp) {
  play.setPool(fighter, Aspect::HP, std::max(1, hp));
  play.setDown(fighter, false);
  play.show(eRevive, &fighter);
  play.show(eEffect_HPRecover, &giver, &fighter, {fighter.param.bs.hp});
  play.tell(Message::eBtlLog_Msg_Revive_Heal, &fighter);
}

bool recover(Play& play, const Strike& strike, const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  const Fighter &actor = strike.deed.actor, &target = strike.target;
  const bool isHP = kind.value == Aspect::HP, shares = kind.family == K::Distribution;
  // Burn stops a gift of HP before it is reckoned. The miss is shown and told, so it returns true
  // like a recovery.
  if (isHP && ailment(target, Aspect::Burn)) {
    play.showOn(target, Status::Miss);
    play.tell(Message::eBtlLog_Msg_HPRecover_Miss_Burn, &target);
    return true;
  }
  const Bonus gift = bonus(actor, {K::Change, isHP ? Aspect::Healing : Aspect::AuraHealing});
  // A measure of 1000 with a bonus of 20 percent makes 1200, and 400 each among three. The share
  // is rounded down, but is at least one.
  const int points = std::max(1, gift.on(measure(play.battle, strike, effect)) / (shares ? strike.among : 1));
  const int before = valueOf(target, kind.value);
  if (kind.family == K::Revival) {
    revive(play, target, actor, points);
  } else {
    play.setPool(target, kind.value, before + points);
    // Shared aura is shown as plain recovery: the stage would show a loss on the giver.
    play.show(!isHP    ? eEffect_AuraRecover
              : shares ? eEffect_HPRecover_Distribute
                       : eEffect_HPRecover,
              &actor, &target, {points});
    play.tell(isHP ? Message::eBtlLog_Msg_HPRecover : Message::eBtlLog_Msg_AuraRecover, &target, points);
  }
  // Only what the pool gained is counted: 500 points for one who lacks 200 add 200.
  if (isHP && strike.deed.kind != Deed::Passive)
    play.count(actor, EAggregateIndex::ePlayerTotalRecovery, target.param.bs.hp - before);
  return true;
}

bool refill(Play& play, const Strike& strike, const Effect& effect) {
  const SBattleParam& p = strike.target.param;
  std::array<int, 4> uses{};
  bool any = false;
  for (int i = 0; const SCommandInfo& skill : p.skillCmds) {
    const bool lacks = skill.remain >= 0 && skill.remain < skill.usage_count;
    // With 1 of 3 uses left, an amount of 5 gives 3, not 6. A negative remainder is no lack and
    // stays as it is.
    uses[i++] = lacks ? bounded(Wide{skill.remain} + effect.amount, 0, skill.usage_count) : skill.remain;
    any |= lacks;
  }
  if (!any) return false;
  play.setUses(strike.target, uses, p.specialCardCmd.remain);
  play.showOn(strike.target, Status::Cure);
  play.tell(messagesOf(effect.kind).begins, &strike.target);
  return true;
}

}  // namespace gvg
