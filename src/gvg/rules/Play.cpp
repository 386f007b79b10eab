/*
 * Carries out changes to the battle by writing each as a log entry and applying it to the context
 * at once, so that the rules can read the new state right after a call. Entries hold the new
 * values, not the differences. Statistics go another way: count changes them in place and
 * writeFigures logs them later. Sentences go to the story, if there is one.
 */
#include "gvg/rules/Play.h"

#include <bit>

// Apply.cpp reads what is written here.
namespace gvg {

using enum ELogType;

Play::Play(const Master& rules, SBattleContext& context, SBattleCommandLogs& logs, Story* story)
    : master(rules),
      battle(context),
      dice{static_cast<std::uint32_t>(context.rSeed)},
      context_(context),
      logs_(logs),
      story_(story) {
  logs.m_commandLogSize = 0;
  if (story) story->sentences.cut(0);
}

SBattleCommandLog* Play::write(ELogType type, std::int64_t source, std::int64_t target, const Params& p) {
  const SBattleCommandLog entry{source, target, type, p[0], p[1], p[2], p[3], p[4], p[5], p[6]};
  // Applied before the limit is checked, so a full log loses entries but no change to the battle.
  // Past the limit null is returned, so a caller must check before it touches the entry.
  apply(entry, context_);
  if (++entries_ > maxLogEntries) return nullptr;
  return &(logs_.m_commandLogs[logs_.m_commandLogSize++] = entry);
}

int Play::indexOf(std::int64_t avatar_id) const {
  const Fighter* fighter = battle.find(avatar_id);
  return fighter ? static_cast<int>(fighter - battle.fighters().data()) : -1;
}

void Play::writePools(const Fighter& fighter, int hp, int aura, int maxHP, int maxAura) {
  const SBattleParam& p = fighter.param;
  hp = std::min(hp, maxHP), aura = std::min(aura, maxAura);
  if (hp == p.bs.hp && aura == p.bs.op && maxHP == p.bs_max.hp && maxAura == p.bs_max.op) return;
  // The extra moves along with the maximum, so that the bare one stays: going from 1200 with 200
  // extra to 1500 makes 500 extra, and 1000 is bare both times.
  write(eLogType_HP_Aura, fighter.id(), 0,
        {hp, aura, maxHP, maxAura, p.work[ExtraHP] + maxHP - p.bs_max.hp,
         p.work[ExtraAura] + maxAura - p.bs_max.op});
}

void Play::setPool(const Fighter& fighter, Aspects pool, Wide points) {
  const SBattleParam& p = fighter.param;
  writePools(fighter, pool == Aspect::HP ? bounded(points) : p.bs.hp,
             pool == Aspect::Aura ? bounded(points) : p.bs.op, p.bs_max.hp, p.bs_max.op);
}

void Play::fitMaxima(const Fighter& fighter, bool raisesHP) {
  const SBattleParam& p = fighter.param;
  // Reckoned from the bare maximum, or bonuses would pile up with each call: at 1200 with 200
  // extra, 30 percent gives 1300, not 1560.
  const int maxHP =
      std::max(1, bonus(fighter, {EffectKind::Change, Aspect::MaxHP}).on(p.bs_max.hp - p.work[ExtraHP]));
  const int maxAura =
      bonus(fighter, {EffectKind::Change, Aspect::MaxAura}).on(p.bs_max.op - p.work[ExtraAura]);
  const int gain = raisesHP && fighter.isAlive() ? std::max(0, maxHP - p.bs_max.hp) : 0;
  writePools(fighter, p.bs.hp + gain, p.bs.op, maxHP, maxAura);
}

void Play::setDown(const Fighter& fighter, bool down) {
  write(down ? eLogType_DeadAvatar : eLogType_Revive, fighter.id(), 0, {battle.turn});
}

void Play::setTargetPoints(const Fighter& fighter, Wide points) {
  if (bounded(points) != fighter.param.tgt_pts)
    write(eLogType_TargetPoint, fighter.id(), 0, {bounded(points)});
}

void Play::setUses(const Fighter& fighter, const std::array<int, 4>& skills, int card) {
  write(eLogType_RecoverAvatarSkill, fighter.id(), 0, {skills[0], skills[1], skills[2], skills[3], card});
}

void Play::changePlaces(const Fighter& front, const Fighter& rear) {
  write(eLogType_ChangePosition, front.id(), rear.id(), {});
}

void Play::addRequest(const Fighter& front, const Fighter& rear) {
  // One bit for each fighter's index: askers 4 and 6 make 16 | 64 = 80, and asking twice adds
  // nothing. The rear must be in the battle, as -1 is no valid shift.
  int askers = 1 << indexOf(rear.id());
  for (const SChangeRequest& request : std::span(front.chngReq.reqs).first(front.chngReq.reqSize))
    if (const int index = indexOf(request.avatar_id); index >= 0) askers |= 1 << index;
  write(eLogType_ResetChangePosition, front.id(), rear.id(), {askers, battle.turn});
}

void Play::resume(const Fighter& fighter, const Fighter& live, int readyAt) {
  write(eLogType_ContinueAvatar, fighter.id(), 0,
        {live.param.isAutoMode, live.param.isOnline, readyAt,
         live.param.aggregate[EAggregateIndex::ePlayerChat]});
}

void Play::writeEffect(const Fighter& fighter, int place, const SEffect& e) {
  // The list grows if the place lies past its end. Place 3 in a list of 3 makes size 4, packed as
  // 3 | 4 << 8 = 1027, so each must fit in eight bits.
  const int size = std::max(fighter.param.effects.m_nSize, place + 1);
  write(eLogType_CreateAvatarEffect, e.avatar_id, fighter.id(),
        {place | size << 8 | e.m_eAttribute << 16 | e.m_eCategory << 24, e.m_eEffectID, e.m_nCreateTurn,
         e.m_param[0], e.m_param[1], e.m_param[2], e.m_param[3]});
}

bool Play::addEffect(const Fighter& fighter, const SEffect& effect) {
  const auto all = fighter.effects();
  // An id of 0 marks a free place. Without one, find gives the end, just past the list: ids 7, 0,
  // 9 give place 1, ids 7, 9 give place 2.
  const int place = static_cast<int>(std::ranges::find(all, 0, &SEffect::m_eEffectID) - all.begin());
  if (place < maxEffects) writeEffect(fighter, place, effect);
  return place < maxEffects;
}

void Play::replaceEffect(const Fighter& fighter, const SEffect& old, const SEffect& effect) {
  // The place is told by address, so the old effect must be an element of this fighter's list, not
  // a copy.
  writeEffect(fighter, static_cast<int>(&old - fighter.effects().data()), effect);
}

bool Play::clearEffects(const Fighter& fighter, const std::bitset<maxEffects>& places) {
  if (places.none()) return false;
  Params params{};  // five words of places, then the list's new size
  // What stays keeps its place, and the list is cut only behind the last of it. If place 2 of five
  // is already free, clearing 3 and 4 leaves a size of 2.
  for (int i = 0; i < fighter.param.effects.m_nSize; ++i)
    if (places[i])
      params[i / 32] |= 1 << i % 32;
    else if (fighter.effects()[i].m_eEffectID)
      params[5] = i + 1;
  write(eLogType_AvatarEffectCleanUp, fighter.id(), 0, params);
  return true;
}

namespace {

int statusOf(const SBattleCommand& c) {
  return std::bit_cast<int>(std::array{c.status0, c.status1, c.status2, c.status3});
}

}  // namespace

void Play::changeCommand(SBattleCommand c, ECommandChangeReason reason) {
  write(eLogType_ChangeCommand, c.avatar_id, 0,
        {c.id, static_cast<int>(c.cmd_id), c.trgTurn, c.srt, statusOf(c), 0, static_cast<int>(reason)});
}

void Play::removeCommand(SBattleCommand command, ECommandRemoveReason reason) {
  // The command's owner must still be in the battle, as the result of find is used unchecked.
  const int wait = battle.find(command.avatar_id)->param.aiParam[0];
  // Counted in thousandths of a turn: at turn 12 a wait of 1500 ends at 13,500. Zero stands for no
  // wait.
  const int readyAt = wait > 0 ? bounded(Wide{1000} * battle.turn + wait, 0, INT32_MAX) : 0;
  write(eLogType_RemoveCommand, command.avatar_id, 0,
        {command.id, readyAt, 0, 0, 0, 0, static_cast<int>(reason)});
}

// The places stay, with id, due turn and sort key. The entry says what stands in each from now on.
void Play::swapCommands(SBattleCommand a, SBattleCommand b, ECommandChangeReason reason) {
  auto pack = [&](const SBattleCommand& c) {
    // The index is raised by one so that 0 can say there is no target. Id 2, type 1 and index 4
    // give 2 | 256 | 5 << 16 = 327,938; id and type have eight bits each.
    return static_cast<int>(c.cmd_id) | c.cmd_type << 8 | (indexOf(c.tgt) + 1) << 16;
  };
  write(eLogType_SwapCommand, a.avatar_id, b.avatar_id,
        {a.id, b.id, pack(a), a.create_turn, pack(b), b.create_turn, static_cast<int>(reason)});
}

void Play::setFirstCommand(const Fighter& fighter) { write(eLogType_FirstCommand, fighter.id(), 0, {}); }

void Play::setRun(int team, const std::array<std::int64_t, 3>& members, int combo) {
  const STeamInfo& info = battle.team[team];
  if (members == info.cmdAvatarID && combo == info.team_combo) return;
  write(eLogType_TeamCombo_Set, 0, 0,
        {team, indexOf(members[0]), indexOf(members[1]), indexOf(members[2]), combo,
         std::max(combo, info.max_team_combo)});
}

void Play::nextTurn(int turn) { write(eLogType_TurnProgress, 0, 0, {turn}); }

void Play::finish(int winner, bool timeUp) { write(eLogType_BattleWaveFinished, 0, 0, {winner, timeUp}); }

void Play::reopen(int turn) {
  // What the turn loses goes into the set-back, so turnsPlayed stays the same: from turn 30 to 20
  // gives 10, and from 25 to 20 after that gives 15.
  write(eLogType_ContinueBattle, 0, 0,
        {turn, turnsPlayed(battle) - turn, bounded(Wide{battle.res.cont} + 1)});
}

void Play::mark(ELogType type, const Fighter& fighter) { write(type, fighter.id(), 0, {}); }

void Play::count(const Fighter& fighter, EAggregateIndex figure, Wide more) {
  const int sum = bounded(fighter.param.aggregate[figure] + more, 0, INT32_MAX);
  const std::uint64_t bit = 1ull << static_cast<int>(figure);
  // A party figure has the same sum in every member, so it is marked by team and not by fighter.
  if (isPartyFigure(figure)) {
    changedPartyFigures_[fighter.team()] |= bit;
    for (Fighter& member : context_.fighters())
      if (member.team() == fighter.team()) member.param.aggregate[figure] = sum;
  } else {
    const int index = indexOf(fighter.id());
    changedFigures_[index] |= bit;
    context_.fighters()[index].param.aggregate[figure] = sum;
  }
}

// Three figures to an entry, each as its index and its value, and then how many they are.
void Play::writeFigures(const Fighter& fighter, std::uint64_t figures) {
  while (figures) {
    Params params{};
    // Clearing the lowest set bit moves on to the next figure. Four marked figures make one entry
    // of three and another of one.
    for (int& n = params[6]; figures && n < 3; ++n, figures &= figures - 1) {
      params[2 * n] = std::countr_zero(figures);
      params[2 * n + 1] = fighter.param.aggregate.sample[params[2 * n]];
    }
    write(eLogType_Agg, fighter.id(), 0, params);
  }
}

void Play::writeFigures() {
  // The exchange empties the marks, so a figure is not logged again until it changes, and a
  // party's figures go with the first fighter of its team.
  for (int i = 0; const Fighter& fighter : battle.fighters())
    writeFigures(fighter, std::exchange(changedFigures_[i++], 0) |
                              std::exchange(changedPartyFigures_[fighter.team()], 0));
  write(eLogType_Random, 0, 0, {static_cast<int>(dice.seed)});
}

SBattleCommandLog* Play::show(EAvatarAction action, const Fighter* source, const Fighter* target,
                              const Numbers& n) {
  return write(eLogType_AvatarAction, source ? source->id() : 0, target ? target->id() : 0,
               {static_cast<int>(action), n[0], n[1], n[2], n[3], n[4], n[5]});
}

void Play::narrate(const Fighter& actor, bool isAction) {
  next_ = {.actor = &actor, .opens = true, .isAction = isAction};
}

void Play::tell(int message, const Fighter* target, int number, const SCommandInfo* named) {
  // Returning here leaves next_.opens set, so the first sentence really told is the one that
  // opens.
  if (!story_ || !message) return;
  story_->sentences.add({next_.actor, target, named, message, number, next_.opens, next_.isAction});
  next_.opens = false;
}

}  // namespace gvg
