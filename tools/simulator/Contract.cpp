/*
 * Checks that the entries of one turn tell a consistent story and agree with the battle they
 * describe. read takes them one by one, in order, and moves at_ from Start to Free, through
 * Motions, Targets, Strikes and Ended for each action, and to Over at the end of the turn. Entries
 * that show something are compared with the context, which must keep up with them while they are
 * read. end is called last, for what only the whole turn can show.
 */
#include "tools/simulator/Contract.h"

namespace simulator {

using namespace btl;
using enum ELogType;
using enum EAvatarAction;

// Remembers who stands before the first entry. Falls and revivals are later measured against this.
Contract::Contract(const SBattleContext& shown) : shown_(shown) {
  for (const SBattleAvatar& one : shown.fighters()) stands_[one.id()] = one.isAlive();
}

const SBattleAvatar& Contract::fighter(std::int64_t id) const {
  expect(shown_.find(id), "an entry names somebody who isn't there");
  return *shown_.find(id);
}

void Contract::read(const Entry& e) {
  const EAvatarAction action = e.action();
  // Compares two truths, so it fails both for another entry in first place and for this one
  // anywhere later.
  expect((at_ == Start) == (action == eTurnBegin), "108/12 doesn't stand first, and only there");
  if (at_ == Over)
    return expect(action == eNull && e.m_type != eLogType_TurnProgress, "something is shown after 10");
  if (at_ == Start) return void(at_ = Free);
  // Run 0 or 2 closes with the removal of its command, but run 1 goes straight on to run 2 of the
  // same actor. So a double action reads 1, 2, removal, and a single one 0, removal.
  if (at_ == Ended && run_ != 1) {
    expect(e.m_type == eLogType_RemoveCommand && e.m_avatarID == actor_, "31 doesn't follow its action");
    at_ = Free;
  }
  // While the strikes are shown, other entries pass through to readSight. In the other stages of
  // an action they land in readAction and break its order.
  if (at_ == Motions || at_ == Targets || at_ == Ended || action == eAttackBeginFlag || action == eAttackEnd)
    return readAction(e);
  if (action != eNull) return readSight(e);

  // Keeps the HP from before the change, so this entry must be read before the context takes it
  // over. The number shown later is compared with it.
  if (e.m_type == eLogType_HP_Aura) hpBefore_[e.m_avatarID] = fighter(e.m_avatarID).param.bs.hp;
  if (e.m_type >= eLogType_ChangeCommand && e.m_type <= eLogType_SwapCommand) readCommand(e);
  if (e.m_type == eLogType_TurnProgress) {
    expect(at_ == Free, "the turn ends inside an action");
    at_ = Over;
  }
}

void Contract::readAction(const Entry& e) {
  const EAvatarAction action = e.action();
  if (action == eAttackBeginFlag) {
    expect(at_ == Ended ? e.m_param1 == 2 && e.m_avatarID == actor_ : at_ == Free && e.m_param1 < 2,
           "108/52 stands inside an action, or has the wrong run");
    expect(fighter(e.m_avatarID).isAlive(), "a fallen one acts");
    actor_ = e.m_avatarID, run_ = e.m_param1, at_ = Motions;
    targets_.clear(), named_ = 0;
    return;
  }
  expect(e.m_avatarID == actor_, "an action changes its source");
  if (action == eMotionTarget && at_ == Motions) {
    const SBattleAvatar& target = fighter(e.m_targetavatarID);
    // The index is the count of targets so far, so the third one must carry 2.
    expect(e.m_param2 == std::ssize(targets_) && e.m_param3 == target.param.bs.hp &&
               e.m_param4 == target.param.bs.op,
           "108/58 has the wrong index, HP or aura");
    expect(targets_.empty() || fighter(targets_.back()).isInFront() || !target.isInFront(),
           "a target in front follows one in the rear");
    // The id comes in two halves, and 0 means that nobody covers. With 1 above and 5 below it is
    // 4294967301. The cast keeps a negative lower half from filling the upper one with ones.
    if (const std::int64_t cover = std::int64_t{e.m_param6} << 32 | static_cast<std::uint32_t>(e.m_param5))
      expect(fighter(cover).team() == target.team() && fighter(cover).isAlive(),
             "the coverer is no living friend");
    targets_.push_back(target.id());
  } else if (action == eAttackTarget && (at_ == Motions || at_ == Targets)) {
    // The targets must be named again, all of them and in the same order. named_ counts how far
    // that has come.
    expect(named_ < targets_.size() && e.m_param1 == static_cast<int>(named_) &&
               e.m_targetavatarID == targets_[named_],
           "108/51 doesn't repeat 108/58");
    ++named_, at_ = Targets;
  } else if (action == eAttackBegin && at_ == Targets) {
    // Reached only from Targets, so an action needs at least one target before its strikes.
    const auto kind = meaningOf(static_cast<EBattleCommandID>(e.m_param3)).kind;
    expect(named_ == targets_.size(), "108/53 comes before the last target");
    expect(kind == (e.m_param2 == 1   ? CommandMeaning::eAttack
                    : e.m_param2 == 7 ? CommandMeaning::eSpecialCard
                                      : CommandMeaning::eSkill),
           "the type in 108/53 isn't that of its command");
    at_ = Strikes;
  } else {
    expect(action == eAttackEnd && at_ == Strikes, "the entries of an action are out of order");
    at_ = Ended;
  }
}

void Contract::readSight(const Entry& e) {
  const SBattleAvatar& source = fighter(e.m_avatarID);
  switch (const EAvatarAction action = e.action()) {
    case eRevive:
    case eDown:
    case eSlip_Down:
      // exchange stores the new state while it compares the old one. A second fall of the same
      // fighter fails, unless a revival was shown in between.
      expect(source.isAlive() == (action == eRevive) &&
                 std::exchange(stands_[source.id()], source.isAlive()) != source.isAlive(),
             "a fall or revival is shown that didn't happen");
      return;
    case eChangePosition:
      return expect(e.m_param1 == 0 && !source.isInFront() && fighter(e.m_targetavatarID).isInFront(),
                    "108/17 has the rows the wrong way round");
    case eFirstCommand:
      return expect(e.m_param1 == source.team() + 1, "108/18 has the wrong team");
    case eTeamCombo:
      return expect(e.m_param1 > 0 && e.m_param2 % 10 == 0, "108/19 has the wrong numbers");
    case eCreateEffect:
      return expect(e.m_param2 == 1, "108/57 wouldn't be shown");
    case eAvatarAction_Effect_Status_Add:
      // Only a nonzero m_param2 asks for the effect to be on the target.
      return expect(!e.m_param2 || std::ranges::count(fighter(e.m_targetavatarID).effects(), e.m_param1,
                                                      &SEffect::m_eEffectID),
                    "108/150 shows an effect that isn't there");
    default:
      expect(action >= eEffect_HPDamage && action <= eEffect_AuraRecover,
             "an entry that the stage doesn't expect");
      readNumber(e);
  }
}

void Contract::readNumber(const Entry& e) {
  const SBattleParam& target = fighter(e.m_targetavatarID).param;
  // Takes the kept HP out, so each one answers for a single number. A second loss needs an HP
  // entry of its own.
  const auto change = hpBefore_.extract(target.avatar_id);
  const EAvatarAction action = e.action();
  expect(e.m_param1 >= 0, "a number is below zero");
  // A loss stops at 0: from 30 HP a number of 50 must leave 0. A number of 0 needs no HP entry.
  if (action <= eEffect_HPDamage_Slip && e.m_param1 > 0)
    expect(change && target.bs.hp == std::max(0, change.mapped() - e.m_param1),
           "a loss isn't that of its entry 17");
  // At full HP the gain may have been cut off, as when 20 points lift 90 to 100, so it's compared
  // only below the maximum.
  if ((action == eEffect_HPRecover || action == eEffect_HPRecover_Distribute) &&
      target.bs.hp < target.bs_max.hp)
    expect(change && target.bs.hp == change.mapped() + e.m_param1, "a gain isn't that of its entry 17");
}

// The command must still be among those waiting when its entry is read, and belong to the fighter
// whom the entry names. A swap has to satisfy this for both sides.
void Contract::readCommand(const Entry& e) const {
  auto isOf = [&](int id, std::int64_t owner) {
    const auto found = std::ranges::find(shown_.commands(), id, &SBattleCommand::id);
    return found != shown_.commands().end() && found->avatar_id == owner && id < 10'000;
  };
  expect(isOf(e.m_param0, e.m_avatarID) && e.m_param6 > 0, "a command isn't its source's, or has no reason");
  if (e.m_type == eLogType_SwapCommand)
    expect(isOf(e.m_param1, e.m_targetavatarID) && e.m_param6 >= 6, "33 has the wrong partner or reason");
}

void Contract::end() const {
  expect(at_ == Over, "the turn has no entry 10");
  int inFront[2] = {};
  for (const SBattleAvatar& one : shown_.fighters()) {
    // Finds the opposite mistake to the one in readSight: somebody fell or rose, but no entry said
    // so.
    expect(stands_.at(one.id()) == one.isAlive(), "a fall or revival wasn't shown");
    // Counts up for each team while it checks, so it fails at the first fighter too many. The team
    // serves as index and must be 0 or 1.
    expect((inFront[one.team()] += one.isInFront()) <= frontRowSize, "a front row is too long");
  }
  for (const SBattleCommand& command : shown_.commands())
    expect(fighter(command.avatar_id).isAlive() && command.trgTurn >= shown_.turn,
           "a command of a fallen one, or an overdue one, still waits");
}

}  // namespace simulator
