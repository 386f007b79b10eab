/*
 * Decides whether a fighter may give a command and at what cost and delay, and puts accepted ones
 * in the queue. `termsOf` gathers the reasons against a command as bits, and `accept` charges the
 * fighter only when there are none. `View` answers the same question for a shown copy of the
 * battle, counting in the commands that the live one has accepted since.
 */
#include "gvg/rules/Commands.h"

#include "gvg/rules/Play.h"

namespace gvg {
namespace {

using Reason = EReasonAddCommand;
using Meaning = CommandMeaning;

constexpr int lastCommandId = 9'999;  // the stage numbers its empty icons from 10,000

// The fighter's own hindrances, given what it has left and what waits.
int hindrances(const Fighter& fighter, Meaning meaning, const Terms& terms, int aura,
               std::span<const SBattleCommand> commands) {
  // The reasons are gathered together, not just the first one met. Uses of -1 mean that none are
  // counted; only 0 is a shortage.
  const Aspects hindering = meaning.kind == Meaning::eSkill ? Aspect::Sleep | Aspect::Seal : Aspect::Sleep;
  const auto waiting = std::ranges::count(commands, fighter.id(), &SBattleCommand::avatar_id);
  return (commands.size() == maxCommands ? Reason::eInternalError_CommandFull : 0) |
         (aura < terms.cost ? Reason::eShortageAura : 0) |
         (waiting >= fighter.param.addCmdCount ? Reason::eOverCommand : 0) |
         (ailment(fighter, hindering) ? Reason::eBadStatus : 0) | (fighter.isAlive() ? 0 : Reason::eDead) |
         (terms.uses == 0 ? Reason::eShortage : 0);
}

bool teamHasUsedUp(const Master& master, const SBattleContext& battle, const Fighter& fighter,
                   const SCommandInfo& info) {
  // A limit of 0 means none. Otherwise the uses of all cards and skills in the category add up
  // over the team: with a limit of 3, one use by one member and two by another close it for both,
  // even if either has uses left.
  const Master::UseLimit& limit = master.useLimits[info.limit_category_id];
  if (!limit.uses) return false;
  Wide used = 0;
  auto add = [&](const SCommandInfo& other) {
    if (const auto& its = master.useLimits[other.limit_category_id];
        its.uses && its.category == limit.category)
      used += Wide{other.usage_count} - other.remain;
  };
  for (const Fighter& member : battle.fighters())
    if (!areFoes(member, fighter)) {
      add(member.param.specialCardCmd);
      for (const SCommandInfo& skill : member.param.skillCmds) add(skill);
    }
  return used >= limit.uses;
}

int costOf(const Fighter& fighter, EBattleCommandID id) {
  const SCommandInfo* info = infoOf(fighter, id);
  // A position change shares the attack's info, so without this test it would be charged the
  // attack's cost.
  if (!info || info->need_op <= 0 || meaningOf(id).kind == Meaning::ePositionChange) return 0;
  return bonus(fighter, {EffectKind::Change, Aspect::Cost}).off(info->need_op);
}

int delayOf(const Fighter& fighter, const SCommandInfo& info, Meaning meaning) {
  if (meaning.kind == Meaning::eSpecialCard) return bounded(info.turn, 1, 999);
  const Aspects which = meaning.kind == Meaning::eSkill ? Aspect::SkillDelay : Aspect::AttackDelay;
  return bounded(bonus(fighter, {EffectKind::Change, which}).off(info.turn), 1, 999);
}

// Commands are given in the turn that is shown, and the live slot is one ahead of that.
int shownTurn(const SBattleContext& live) { return live.turn - 1; }

}  // namespace

// Points into the fighter itself: `accept` writes through the pointer and `View::terms` compares
// it by address. Null means that the fighter has no such command.
const SCommandInfo* infoOf(const Fighter& fighter, EBattleCommandID id) {
  const SBattleParam& p = fighter.param;
  switch (const Meaning meaning = meaningOf(id); meaning.kind) {
    case Meaning::eAttack:
    case Meaning::ePositionChange:
      return &p.attackCmd;
    case Meaning::eSkill:
      return meaning.skill < p.skillCmdSize ? &p.skillCmds[meaning.skill] : nullptr;
    case Meaning::eSpecialCard:
      return p.specialCardCmd.cmd_id ? &p.specialCardCmd : nullptr;
    default:
      return nullptr;
  }
}

Terms termsOf(const Master& master, const SBattleContext& battle, const Fighter& fighter,
              EBattleCommandID id) {
  const SCommandInfo* info = infoOf(fighter, id);
  if (!info) return {Reason::eDisable};
  const Meaning meaning = meaningOf(id);
  const bool moves = meaning.kind == Meaning::ePositionChange;
  Terms terms{0, delayOf(fighter, *info, meaning), costOf(fighter, id), moves ? -1 : info->remain};
  terms.reasons = hindrances(fighter, meaning, terms, fighter.param.bs.op, battle.commands());
  if (moves ? !canChangePlaces(battle, fighter) : !info->enabled) terms.reasons |= Reason::eDisable;
  if (!moves && teamHasUsedUp(master, battle, fighter, *info)) terms.reasons |= Reason::eShortage;
  // A limit of 0 means no end. With a limit of 20 and turn 17 shown, a delay of 3 is refused, as
  // 17 + 3 reaches 20, while a delay of 2 passes.
  const int limit = master.missions[battle.mis].turns;
  if (battle.isFinished() || (limit && shownTurn(battle) + terms.delay >= limit))
    terms.reasons |= Reason::eTurnOverCommand;
  return terms;
}

bool accept(const Master& master, SBattleContext& battle, SBattleCommand& command) {
  Fighter* fighter = battle.find(command.avatar_id);
  if (!fighter) return false;
  // All checks come before the first write, so a refusal leaves the battle and the command as they
  // were. They also make sure of a free place in the queue for the new entry.
  const Terms terms = termsOf(master, battle, *fighter, command.cmd_id);
  if (terms.reasons) return false;

  SBattleParam& p = fighter->param;
  auto& info = const_cast<SCommandInfo&>(*infoOf(*fighter, command.cmd_id));
  p.bs.op -= terms.cost;
  if (terms.uses > 0) --info.remain;
  p.inputTurn = std::max(0, shownTurn(battle));
  int& given = p.aggregate[EAggregateIndex::ePlayerGotCommand];
  given = bounded(Wide{given} + 1);

  // Ids run from 1 to 9999 and then start over, as 9999 % 9999 + 1 is 1. Those still waiting are
  // skipped, and 0 is left out because `moveCommand` reads it as no command.
  do battle.genUID = battle.genUID % lastCommandId + 1;
  while (std::ranges::count(battle.commands(), battle.genUID, &SBattleCommand::id));
  const bool moves = meaningOf(command.cmd_id).kind == Meaning::ePositionChange;
  // Overwrites the caller's command, which so learns its id and due turn. Speed is taken as it
  // stands now and capped to fit the 16-bit `srt`; an unknown target becomes 0.
  command = {.avatar_id = command.avatar_id,
             .tgt = battle.find(command.tgt) ? command.tgt : 0,
             .cmd_id = command.cmd_id,
             .srt = static_cast<std::int16_t>(std::min(valueOf(*fighter, Aspect::Speed), INT16_MAX)),
             .trgTurn = shownTurn(battle) + terms.delay,
             .id = battle.genUID,
             .cmd_type = moves ? 0 : bounded(info.cmd_type, 0, 7),
             .create_turn = p.inputTurn};
  battle.cmds.cmds[battle.cmds.cmdSize++] = command;
  sortCommands(battle.commands());
  return true;
}

// `news_` points into the live queue, so a view is good only until that queue changes.
View::View(const Master& rules, const SBattleContext& shown, const SBattleContext& decides)
    : master(rules), battle(shown), live(decides) {
  for (const SBattleCommand& command : shown.commands()) commands_.add(command);
  // A turn makes no commands, so an id that only the live slot has was accepted after the copy.
  for (const SBattleCommand& command : live.commands())
    if (!std::ranges::count(shown.commands(), command.id, &SBattleCommand::id) &&
        shown.find(command.avatar_id)) {
      news_.add(&command);
      commands_.add(command);
    }
  if (!news_.empty()) sortCommands({commands_.begin(), commands_.end()});
}

int View::auraOf(const Fighter& fighter) const {
  // The copy hasn't paid for the newer commands yet: 100 shown and two new ones at 30 each leave
  // 40.
  Wide aura = fighter.param.bs.op;
  for (const SBattleCommand* command : news_)
    if (command->avatar_id == fighter.id()) aura -= costOf(*live.find(fighter.id()), command->cmd_id);
  return bounded(aura);
}

Terms View::terms(const Fighter& fighter, EBattleCommandID id) const {
  const Fighter* itself = live.find(fighter.id());
  if (!itself) return {Reason::eNotFoundAvatar};
  Terms terms = termsOf(master, live, *itself, id);
  const SCommandInfo* info = infoOf(fighter, id);
  if (itself == &fighter || !info) return terms;

  if (terms.uses >= 0) {
    terms.uses = std::max(0, info->remain);
    // Uses spent since the copy was made are taken off, down to 0 at the least.
    for (const SBattleCommand* command : news_)
      if (command->avatar_id == fighter.id() && infoOf(fighter, command->cmd_id) == info && terms.uses > 0)
        --terms.uses;
  }
  // The live battle's reasons are kept and those of the shown state added, so a command is open
  // only when neither objects.
  terms.reasons |= hindrances(fighter, meaningOf(id), terms, auraOf(fighter), commands());
  return terms;
}

}  // namespace gvg
