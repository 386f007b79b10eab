/*
 * Takes one strike at one target through the effects of a line. Each effect must reach the target,
 * then get past a possible miss, the target's guards and its own chance, before the function of
 * its family does the work. The harm that got through is gathered on the way, and decides at the
 * end whether the target answers with a counter.
 */
#include "gvg/rules/Strike.h"

#include "tables/ids/Skills.h"

namespace gvg {
namespace {

using K = EffectKind;

// Families not named here go to bestow, so a new one that works at once needs a case of its own.
bool work(Play& play, const Strike& strike, const Effect& effect) {
  switch (effectKind(effect.kind).family) {
    case K::Damage:
    case K::DirectDamage:
    case K::Absorption:
      return damage(play, strike, effect);
    case K::Recovery:
    case K::Distribution:
    case K::Revival:
      return recover(play, strike, effect);
    case K::Removal:
      return takeAway(play, strike, effect);
    case K::Exchange:
      return exchange(play, strike, effect);
    case K::Shortening:
    case K::SettingOff:
      return hasten(play, strike, effect);
    case K::Refill:
      return refill(play, strike, effect);
    case K::Delay:
    case K::Acceleration:
    case K::Stun:
    case K::Cancellation:
    case K::CommandSwap:
      return moveCommand(play, strike, effect);
    case K::Shuffle:
      return shuffle(play, strike, effect);
    default:
      return bestow(play, strike, effect);
  }
}

// Only revivals reach the fallen, and of passives also what lasts.
bool reaches(const Strike& strike, const EffectKind& kind) {
  if (strike.target.isAlive()) return kind.family != K::Revival;
  return kind.family == K::Revival || (strike.deed.kind == Deed::Passive && kind.lasts());
}

bool misses(Play& play, const Strike& strike) {
  const Fighter &actor = strike.deed.actor, &target = strike.target;
  if (strike.deed.kind == Deed::Passive || &actor == &target) return false;
  // Darkness has its own roll before the usual one, and is worn only when it caused the miss.
  if (const SEffect* dark = ailment(actor, Aspect::Darkness); dark && play.dice.percent(dark->amount())) {
    wear(play, actor, *dark);
    return true;
  }
  // The chance is 3 percent, and 1 more for each 20 points by which the target is faster: 100
  // points give 8. From 540 points on it stays at 30. A slower target doesn't lower it.
  const int slower = std::max(0, valueOf(target, Aspect::Speed) - valueOf(actor, Aspect::Speed));
  return play.dice.percent(std::min(30, 3 + slower / 20));
}

// Without harm there is nothing to guard against. Each effect avoided wears the guard once.
bool avoids(Play& play, const Fighter& target, unsigned harm) {
  const SEffect* guard = harm ? strongest(target, {K::Avoid, Aspect::Guard, harm}) : nullptr;
  if (!guard) return false;
  play.showOn(target, Status::Parry);
  play.tell(Message::eBtlLog_Msg_AppearsEffect_Caution_Avoid, &target);
  wear(play, target, *guard);
  return true;
}

// An answer neither misses nor is answered, and support members are out of its reach.
void answer(Play& play, const Strike& struck, unsigned harm) {
  const Fighter &attacker = struck.deed.actor, &guard = struck.target;
  // `harm` holds only what landed, so a strike that was missed or wholly avoided gets no answer.
  if (!harm || !guard.isAlive() || !fights(attacker) || ailment(guard, Aspect::Sleep)) return;
  const SEffect* counter = strongest(guard, {K::CounterCommand, Aspect::Guard, harm});
  // Noted before the search for a plain counter, as only a CounterCommand also moves the guard's
  // next command.
  const bool hurries = counter;
  if (!counter) counter = strongest(guard, {K::Counter, Aspect::Guard, harm});
  if (!counter) return;

  // The amount is copied here because the counter may be used up by wear before the blow falls.
  const Effect blow{.kind = Table::eM_EffectEEffectID::eEffectID_HPDamage_Attack_Percentage,
                    .attribute = Own,
                    .defence = 1,
                    .amount = counter->amount()};
  play.showOn(guard, Status::Counter);
  play.tell(Message::eBtlLog_Msg_AppearsEffect_Caution_Counter, &guard);
  wear(play, guard, *counter);
  const Deed deed{guard, Deed::Other, false, struck.deed.command};
  // Calling damage directly, not strike, is what keeps answers from being answered in turn.
  damage(play, {deed, attacker}, blow);
  if (const SBattleCommand* waiting = hurries ? nextCommand(play.battle, guard, 0) : nullptr)
    shiftCommand(play, *waiting, -1);
}

}  // namespace

void strike(Play& play, const Strike& strike, const Master::Line& line) {
  const Fighter& target = strike.target;
  // For passives and among friends the harm stays 0, which turns off both guards and counters.
  const bool guarded = strike.deed.kind != Deed::Passive && areFoes(strike.deed.actor, target);
  bool aimed = false, failed = false, worked = false;
  unsigned landed = 0;
  for (const Effect& effect : line.effects) {
    const EffectKind& kind = effectKind(effect.kind);
    if (!reaches(strike, kind)) continue;
    // The actor can fall while its own strike is under way, and the rest of it is then dropped.
    if (strike.deed.kind != Deed::Passive && !strike.deed.actor.isAlive()) break;
    // Where its damage doesn't land, neither does the rest of a strike.
    if (kind.isDamage() && !std::exchange(aimed, true) && misses(play, strike)) {
      // Only the first damaging effect rolls for a miss, as `aimed` stays set. Effects to its left
      // have already worked and remain.
      play.showOn(target, Status::Miss);
      play.tell(Message::eBtlLog_Msg_Damage_Miss, &target);
      break;
    }
    // An avoided effect that does damage ends the strike, while any other is only skipped. A
    // chance of 0 means that the effect needs no roll.
    const unsigned harm = guarded ? harmOf(strike, effect) : 0;
    if (avoids(play, target, harm)) {
      if (kind.isDamage()) break;
    } else if ((!effect.chance || play.dice.percent(effect.chance)) && work(play, strike, effect)) {
      worked = true, landed |= harm;
    } else {
      failed = true;
      // Once something has worked, later failures aren't told.
      if (!worked) play.tell(messagesOf(effect.kind).fails, &target);
    }
  }
  // A strike that came to nothing must not look like one that was forgotten.
  if (failed && !worked) play.showOn(target, Status::Miss);
  answer(play, strike, landed);
}

}  // namespace gvg
