/*
 * Changes when waiting commands fall due, whose they are or whether they stay at all.
 * `moveCommand` picks one command and treats it by the effect's family, while `shuffle` takes the
 * whole queue. Changes go through `Play` and are not written to the queue directly. The command
 * being carried out is still in the queue, so partners and shuffles leave it out by its id.
 */
#include "gvg/rules/Strike.h"

// Effects on the commands that wait.
namespace gvg {
namespace {

using K = EffectKind;

constexpr int longestShift = 99;

// The queue is sorted by due turn, so the first match is the soonest. The pointer leads into the
// queue and can't be relied on once the queue changes.
const SBattleCommand* firstOf(const SBattleContext& battle, auto fits) {
  const auto found = std::ranges::find_if(battle.commands(), fits);
  return found == battle.commands().end() ? nullptr : &*found;
}

bool isStunned(const SBattleCommand& command) { return command.status0 > 0; }

// Its clock stands still for so many turns. A second stun only lengthens the first.
bool stun(Play& play, SBattleCommand command, int turns) {
  // Only the difference is added: a command due at 10 with `status0` at 2 and a new stun of 5
  // becomes due at 13 with `status0` at 5. `moveCommand` caps the turns at 99, which fits the
  // 8-bit status.
  if (turns <= command.status0) return false;
  command.trgTurn += turns - command.status0;
  command.status0 = static_cast<std::int8_t>(turns);
  play.changeCommand(command, ECommandChangeReason::eStun);
  play.showOn(*play.battle.find(command.avatar_id), Status::Later);
  return true;
}

bool swap(Play& play, const Strike& strike, const SBattleCommand& command, unsigned with) {
  const SBattleCommand* partner = firstOf(play.battle, [&](const SBattleCommand& other) {
    if (other.id == strike.deed.command || other.avatar_id == command.avatar_id || isStunned(other))
      return false;
    const Fighter& owner = *play.battle.find(other.avatar_id);
    if (with >= K::ByAttribute) return handOf(owner) == with - K::ByAttribute;
    return with == K::OtherTeam ? areFoes(owner, strike.target)
                                : with == K::First || other.cmd_type == static_cast<int>(with);
  });
  if (!partner || isStunned(command)) return false;
  play.swapCommands(command, *partner, ECommandChangeReason::eSwap);
  return true;
}

}  // namespace

const SBattleCommand* nextCommand(const SBattleContext& battle, const Fighter& owner, int other_than) {
  return firstOf(battle,
                 [&](const SBattleCommand& c) { return c.avatar_id == owner.id() && c.id != other_than; });
}

bool shiftCommand(Play& play, SBattleCommand command, Wide turns) {
  // Nothing is brought before the current turn: in turn 10, a command due at 12 and hastened by 5
  // is due at 10. A stunned command can be delayed but not hastened.
  const int due = std::max(play.battle.turn, command.trgTurn + bounded(turns, -longestShift, longestShift));
  if (due == command.trgTurn || (turns < 0 && isStunned(command))) return false;
  command.trgTurn = due;
  play.changeCommand(command, turns < 0 ? ECommandChangeReason::eAccel : ECommandChangeReason::eDelay);
  play.showOn(*play.battle.find(command.avatar_id), turns < 0 ? Status::Sooner : Status::Later);
  return true;
}

bool moveCommand(Play& play, const Strike& strike, const Effect& effect) {
  // Without a named command, the target's soonest other one is taken. A named one may have left
  // the queue already, and then the effect fails.
  const SBattleCommand* command =
      strike.command ? firstOf(play.battle, [&](const SBattleCommand& c) { return c.id == strike.command; })
                     : nextCommand(play.battle, strike.target, strike.deed.command);
  if (!command) return false;
  const EffectKind& kind = effectKind(effect.kind);
  const int turns = std::min(measure(play.battle, strike, effect), longestShift);
  bool moved = true;
  if (kind.family == K::Cancellation)
    play.removeCommand(*command, ECommandRemoveReason::eCommand);
  else if (kind.family == K::CommandSwap)
    moved = swap(play, strike, *command, kind.scope);
  else if (kind.family == K::Stun)
    moved = stun(play, *command, turns);
  else
    moved = shiftCommand(play, *command, kind.family == K::Delay ? turns : -turns);
  if (moved) play.tell(messagesOf(effect.kind).begins, &strike.target);
  return moved;
}

// All waiting commands are paired off, once however many targets there are: the stage moves all pairs at
// once.
bool shuffle(Play& play, const Strike& strike, const Effect& effect) {
  if (strike.index > 0) return true;
  Few<SBattleCommand, maxCommands> loose;
  for (const SBattleCommand& command : play.battle.commands())
    if (command.id != strike.deed.command && !isStunned(command)) loose.add(command);
  if (loose.size() < 2) return false;
  // Swaps each place, from the back, with one at or before it, so `roll(i)` must give 0 to i - 1.
  // Five loose commands then make two pairs and the fifth stays put. A command is in one pair at
  // most, so no copy in `loose` is out of date when it is used.
  for (int i = loose.size(); i > 1; --i) std::swap(loose[i - 1], loose[play.dice.roll(i)]);
  for (int i = 1; i < loose.size(); i += 2)
    play.swapCommands(loose[i - 1], loose[i], ECommandChangeReason::eShuffle);
  play.tell(messagesOf(effect.kind).begins);
  return true;
}

}  // namespace gvg
