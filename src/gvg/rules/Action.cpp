/*
 * Carries out one due command, from the checks on its owner to the bookkeeping afterwards. `act`
 * asks `hindrance` first, then hands a move to `changePlaces` and anything else to `perform`,
 * which builds a `Run`, announces it to the stage and strikes. A `Run` is used in a fixed order:
 * construct, `hasTargets`, `begin`, `strikeAll`. Both runs of a doubled action draw on one
 * allowance of strikes. `act` takes the command off the queue only after the strikes, so effects
 * still find it waiting there.
 */
#include "gvg/rules/Commands.h"
#include "gvg/rules/Strike.h"
#include "gvg/rules/Turn.h"

// A command that has come due.
namespace gvg {
namespace {

using K = EffectKind;
using Meaning = CommandMeaning;
using enum EAggregateIndex;
using enum EAvatarAction;

constexpr int comboAura = 5;

// One run of a command: all lines find their targets first, as the stage wants to know them before the blow.
class Run {
 public:
  Run(Play& play, const Deed& deed, const SBattleCommand& command, const SCommandInfo& info)
      : play_(play), deed_(deed), command_(command), info_(info) {
    const Aim aim{play.battle, play.battle.commands(), deed.actor, command.tgt, command.id, &play.dice};
    forEachLine(play.master, info, [&](const Master::Line& line) {
      steps_.add({&line, aim.find(line), nullptr, nullptr});
      Step& step = steps_[steps_.size() - 1];
      findCover(step);
      for (const Target& target : step.targets)
        if (!seen_.any([&](const Seen& s) { return s.target == target.fighter; }))
          seen_.add({target.fighter, target.fighter == step.covered ? step.cover : nullptr});
    });
    seen_.sort([](const Seen& a, const Seen& b) { return a.target->isInFront() > b.target->isInFront(); });
  }

  bool hasTargets() const { return !seen_.empty(); }

  // Gives the entry that says which run of a doubled action this is.
  SBattleCommandLog* begin(int which) {
    // Needs at least one target, as `seen_[0]` is read unchecked. `perform` keeps the returned
    // entry, tests it for null and completes it once it knows whether a second run follows.
    const Fighter* actor = &deed_.actor;
    SBattleCommandLog* flag = play_.show(eAttackBeginFlag, actor, nullptr, {which});
    for (int i = 0; const auto& [target, cover] : seen_) {
      // A 64-bit id doesn't fit one log parameter, so its low and high 32 bits travel apart. Both
      // are 0 without a cover.
      const std::int64_t id = cover ? cover->id() : 0;
      play_.show(eMotionTarget, actor, target,
                 {0, i++, target->param.bs.hp, target->param.bs.op, static_cast<int>(id),
                  static_cast<int>(id >> 32)});
    }
    for (int i = 0; const Seen& seen : seen_) play_.show(eAttackTarget, actor, seen.target, {i++});
    play_.show(eAttackBegin, actor, seen_[0].target,
               {info_.cmd_id, command_.cmd_type, static_cast<int>(command_.cmd_id)});
    return flag;
  }

  // Every strike is taken off the allowance.
  void strikeAll(int& allowance) {
    auto goesOn = [&] { return allowance > 0 && deed_.actor.isAlive() && !play_.overflows(); };
    for (const Step& step : steps_) {
      // The cover's `Protect` is worn once for the line, not once for each strike it takes.
      if (step.cover && step.cover->isAlive() && goesOn()) {
        play_.showOn(*step.cover, Status::Cover);
        wearAll(play_, *step.cover, {K::Protect, Aspect::Guard, harmIn(*step.line, *step.covered)});
      }
      // Each round goes over all targets before the next begins: 2 strikes on A, B and C with an
      // allowance of 4 hit A, B, C, A, and the last two are dropped.
      for (int round = 0; round < step.line->strikes; ++round)
        for (int i = 0; i < step.targets.size() && goesOn(); ++i, --allowance) {
          const Target& target = step.targets[i];
          const Fighter& struck = target.fighter == step.covered ? *step.cover : *target.fighter;
          strike(play_, {deed_, struck, target.command, i, step.targets.size()}, *step.line);
        }
    }
    if (goesOn()) divert();
    play_.show(eAttackEnd, &deed_.actor);
  }

 private:
  struct Step {
    const Master::Line* line;
    Targets targets;
    const Fighter *covered, *cover;
  };
  struct Seen {
    const Fighter *target, *cover;
  };

  unsigned harmIn(const Master::Line& line, const Fighter& target) const {
    // Gathers the harm of all effects as bits and keeps only damage to HP or aura, so a line that
    // merely weakens or ails gives 0 and calls for no cover.
    unsigned harm = 0;
    for (const Effect& effect : line.effects) harm |= harmOf({deed_, target}, effect);
    return harm & (Harm::HPDamage | Harm::AuraDamage);
  }

  // One friend steps in for one target of a line, unless the line strikes it anyway.
  void findCover(Step& step) const {
    // The first fighter in battle order who can guard some target of the line is taken, and the
    // search ends there. The test for any `Protect` here only sifts; the one below also asks
    // whether it guards against the harm at hand.
    for (const Fighter& cover : play_.battle.fighters()) {
      if (!areFoes(cover, deed_.actor) || !fights(cover) || !strongest(cover, {K::Protect}) ||
          ailment(cover, Aspect::Sleep) ||
          step.targets.any([&](const Target& t) { return t.fighter == &cover; }))
        continue;
      for (const Target& target : step.targets) {
        const Fighter& fighter = *target.fighter;
        const unsigned harm = areFoes(fighter, cover) || !fighter.isAlive() ? 0 : harmIn(*step.line, fighter);
        if (harm && strongest(cover, {K::Protect, Aspect::Guard, harm})) {
          step.covered = &fighter, step.cover = &cover;
          return;
        }
      }
    }
  }

  // A foe who has been the one target of a command is that much less in the way of the next.
  void divert() {
    // `std::exchange` hands back the foe found before, so a second foe ends the method with
    // nothing changed. Friends don't count: one foe and two friends still take `dec_tgt_pts` off
    // that foe.
    const Fighter* only = nullptr;
    for (const Seen& seen : seen_)
      if (areFoes(*seen.target, deed_.actor) && std::exchange(only, seen.target)) return;
    if (only) play_.setTargetPoints(*only, Wide{only->param.tgt_pts} - info_.dec_tgt_pts);
  }

  Play& play_;
  const Deed& deed_;
  const SBattleCommand& command_;
  const SCommandInfo& info_;
  Few<Step, 11 * Master::maxLines> steps_;
  Few<Seen, maxFighters> seen_;
};

// The row that tells why a command fails, or 0.
int hindrance(Play& play, const Fighter& actor, Meaning meaning) {
  // Sleep and seal stop the command outright, so the dice are rolled only for a paralysed fighter
  // who got past them. A paralysis of amount 30 stops about 30 commands in 100, and it is worn
  // only when it does.
  if (ailment(actor, Aspect::Sleep)) return Message::eBtlLog_Msg_CanNotAttack_Reason_Sleep;
  if (meaning.kind == Meaning::eSkill && ailment(actor, Aspect::Seal))
    return Message::eBtlLog_Msg_CanNotAttack_Reason_ForcedVosk;
  const SEffect* paralysis = ailment(actor, Aspect::Paralysis);
  if (!paralysis || !play.dice.percent(paralysis->amount())) return 0;
  wear(play, actor, *paralysis);
  return Message::eBtlLog_Msg_CanNotAttack_Reason_Paralysis;
}

void announce(Play& play, const Fighter& actor, Meaning meaning, const SCommandInfo& info) {
  if (meaning.kind == Meaning::eAttack) return play.tell(Message::eBtlLog_Msg_NormalAttack, &actor);
  play.tell(
      meaning.kind == Meaning::eSkill ? Message::eBtlLog_Msg_SkillAttack : Message::eBtlLog_Msg_SpecialCard,
      &actor, -1, &info);
}

// False when it finds no target.
bool perform(Play& play, const Fighter& actor, const SBattleCommand& command, int& allowance) {
  const SCommandInfo& info = *infoOf(actor, command.cmd_id);
  const Deed deed = deedOf(play.master, actor, command);
  announce(play, actor, meaningOf(command.cmd_id), info);
  Run first(play, deed, command, info);
  if (!first.hasTargets()) return play.tell(Message::eBtlLog_Msg0300_TargetNotFound), false;
  if (!play.battle.res.isFirstCmd) {
    play.setFirstCommand(actor);
    play.show(eFirstCommand, &actor, nullptr, {actor.team() + 1});
  }
  const SEffect* doubled = strongest(actor, {K::Double, Aspect::Double, 1u << command.cmd_type});
  // Worn before the first blow, and so even when no second run follows.
  if (doubled) wear(play, actor, *doubled);
  SBattleCommandLog* flag = first.begin(0);
  first.strikeAll(allowance);
  if (!doubled || !actor.isAlive() || allowance == 0) return true;

  // Only now is it known that there is a second run; without one the stage would never dismiss the double.
  Run second(play, deed, command, info);
  // Targets were sought afresh, as the first run may have felled some. With none left, the action
  // still counts as done.
  if (!second.hasTargets()) return true;
  if (flag) flag->m_param1 = 1;
  play.tell(Message::eBtlLog_Msg_AppearsEffect_Double);
  second.begin(2);
  second.strikeAll(allowance);
  return true;
}

void countCommand(Play& play, const Fighter& actor, const SBattleCommand& command) {
  const Meaning meaning = meaningOf(command.cmd_id);
  play.count(actor, ePlayerCommand);
  play.count(actor, ePartyCommand_Ally);
  const auto all = play.battle.fighters();
  if (const auto foe = std::ranges::find(all, 1 - actor.team(), &Fighter::team); foe != all.end())
    play.count(*foe, ePartyCommand_Enemy);
  if (actor.isInFront()) play.count(actor, ePlayerCommand_Forward);
  if (meaning.kind != Meaning::eSkill)
    return play.count(actor,
                      meaning.kind == Meaning::eAttack ? ePlayerAttackCommand : ePlayerSpecialCardCommand);
  // Both sums need the counters to lie side by side in the enum. A `cmd_type` of 4 lands on
  // `ePlayerSkillAttackCommand + 2`; types below 2 or above 6 go to the nearest end.
  play.count(actor, ePlayerSkillCommand1 + meaning.skill);
  play.count(actor, ePlayerSkillAttackCommand + (std::clamp(command.cmd_type, 2, 6) - 2));
}

// Three commands in a row by different members are a combo; the other team's command ends a run of them.
void joinRun(Play& play, const Fighter& actor) {
  // An id of 0 is an empty place in the run. With members A, B and C: A, A leaves {A}; A, B, A
  // leaves {B, A}; A, B, B leaves {B}; A, B, C completes a combo and empties the run. Starting the
  // run over keeps the count of combos, while a command of the other team sets it to 0.
  const int team = actor.team();
  play.setRun(1 - team, {}, 0);
  const auto [first, second, third] = play.battle.team[team].cmdAvatarID;
  const int combo = bounded(play.battle.team[team].team_combo);
  const std::int64_t id = actor.id(), last = second ? second : first;
  if (!last || last == id) return play.setRun(team, {id}, combo);
  if (!second || first == id) return play.setRun(team, {last, id}, combo);

  play.setRun(team, {}, combo + 1);
  for (const Fighter& member : play.battle.fighters())
    if (!areFoes(member, actor) && member.isAlive())
      play.setPool(member, Aspect::Aura, member.param.bs.op + comboAura);
  play.show(eTeamCombo, &actor, nullptr, {combo + 1, 10 * comboAura});
}

}  // namespace

Deed deedOf(const Master& master, const Fighter& actor, const SBattleCommand& command) {
  // Needs a command that has an info, as the result of `infoOf` is used unchecked. A normal attack
  // is long by its unit when `resset_id` is set, and by its weapon otherwise.
  const int id = infoOf(actor, command.cmd_id)->cmd_id, unit = actor.param.config.resset_id;
  switch (meaningOf(command.cmd_id).kind) {
    case Meaning::eAttack:
      return {actor, Deed::Attack, unit ? master.longUnits.contains(unit) : master.longWeapons.contains(id),
              command.id};
    case Meaning::eSkill:
      return {actor, Deed::Skill, master.longSkills.contains(id), command.id};
    default:
      return {actor, Deed::Other, false, command.id};
  }
}

// Returns the strikes used up, which is 0 for a fallen or hindered actor, a move or a command
// without targets. The command is a copy because the queue shifts when entries leave it, and a
// reference into it would then name another one.
int act(Play& play, SBattleCommand command, int mostStrikes) {
  const Fighter& actor = *play.battle.find(command.avatar_id);
  if (!actor.isAlive()) return play.removeCommand(command, ECommandRemoveReason::eDead), 0;
  const Meaning meaning = meaningOf(command.cmd_id);
  const bool moves = meaning.kind == Meaning::ePositionChange;
  play.narrate(actor, true);
  int allowance = mostStrikes;
  const int hindered = hindrance(play, actor, meaning);
  play.tell(hindered);
  const bool done = !hindered && (moves ? changePlaces(play, actor, command.tgt)
                                        : perform(play, actor, command, allowance));
  play.removeCommand(command, done ? ECommandRemoveReason::eNormal : ECommandRemoveReason::eWaste);
  // A move or a failed command earns no target points here and doesn't reach `joinRun`, so it
  // neither extends nor ends a run.
  if (done && !moves) {
    play.setTargetPoints(actor, Wide{actor.param.tgt_pts} + infoOf(actor, command.cmd_id)->inc_tgt_pts);
    countCommand(play, actor, command);
    joinRun(play, actor);
  }
  return mostStrikes - allowance;
}

}  // namespace gvg
