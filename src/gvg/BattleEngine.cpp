/*
 * Keeps the three contexts of a battle and lends them to the rules, which do the work.
 * `executeTurn` plays a turn directly on slot 0, while `generateLogs` plays it on a copy and keeps
 * only the entries, which `applyLogs` then carries out on a slot. The two agree only if the shown
 * slot equalled slot 0 before the turn, so `copy` comes first, then `executeTurn`, then the logs.
 * Questions go through a View, which sets slot 0 beside slot 1 so that accepted commands count in
 * the answer.
 */
#include "gvg/BattleEngine.h"

#include <bit>

#include "gvg/formats/TextLog.h"
#include "gvg/rules/Commands.h"
#include "gvg/rules/Turn.h"

namespace gvg {
namespace {

constexpr int missionMusic = 6;

// One of two tunes. The guilds decide, so that all who fight hear the same, also those who come back.
int guildMusic(const SBattleContext& battle) {
  // Guilds 4 and 7 add up to 11, which is odd, so both sides hear 12. The order of the teams makes
  // no difference.
  return (battle.team[0].guild_id + battle.team[1].guild_id) % 2 == 0 ? 11 : 12;
}

// Those who edit a context shorten its lists and set HP; what follows from that is made to fit.
void tidy(SBattleContext& battle) {
  // The counts must lie within their arrays, or the subspan is undefined. `setContext` gets here
  // only after `checkContext` has accepted the battle.
  std::ranges::fill(std::span(battle.avatars.avatars).subspan(battle.avatars.avatarSize), Fighter{});
  // `hash` reads the whole command array, also what lies past the count. Leftovers there would
  // give equal battles different hashes.
  std::ranges::fill(std::span(battle.cmds.cmds).subspan(battle.cmds.cmdSize), SBattleCommand{});
  for (Fighter& fighter : battle.fighters()) fighter.param.isStatusDown = !fighter.isAlive();
  sortCommands(battle.commands());
  sumTeams(battle);
}

struct Hash {
  std::uint64_t sum = 0;

  template <class Record>
  void add(const Record& record) {
    // The record is read as whole 64-bit words, so a list of 32-bit values needs an even length.
    static_assert(sizeof record % 8 == 0);
    // The rotation and the product make the order of the words count. The added 1 lets zeros count
    // too: a zero word on a zero sum gives 1.
    for (const std::uint64_t word : std::bit_cast<std::array<std::uint64_t, sizeof record / 8>>(record))
      sum = std::rotl(sum ^ word, 27) * 0x9E3779B97F4A7C15 + 1;
  }
};

}  // namespace

struct Engine::Memory {
  std::array<SBattleContext, 3> slots;
  SBattleCommandLogs logs;

  // The second context is where accepted commands are looked up: slot 0 for the shown slot,
  // otherwise the slot itself. `at` is evaluated first, so a slot out of range throws before the
  // unchecked access.
  View view(const Master& master, int slot) const {
    return {master, slots.at(slot), slots[slot == 1 ? 0 : slot]};
  }
};

Engine::Engine(std::shared_ptr<const Master> master) : memory_(std::make_unique<Memory>()) {
  setMaster(std::move(master));
  for (SBattleContext& slot : memory_->slots) initialize(slot, 0);
}

// Stands here because the unique_ptr can destroy Memory only where the type is complete.
Engine::~Engine() = default;

void Engine::setMaster(std::shared_ptr<const Master> master) {
  // Never null afterwards, so the other methods may dereference it. Without a master the rules get
  // an empty one.
  master_ = master ? std::move(master) : std::make_shared<Master>();
}

const SBattleContext& Engine::context(int slot) const { return memory_->slots.at(slot); }

bool Engine::setContext(const SBattleContext& battle, int slot) {
  if (checkContext(battle)) return false;
  // The assignment gives back the slot, so the stored copy is tidied and the caller's battle stays
  // as it was.
  tidy(memory_->slots.at(slot) = battle);
  return true;
}

void Engine::copy(int to, int from) { memory_->slots.at(to) = context(from); }

std::int32_t Engine::hash(int slot) const {
  const SBattleContext& battle = context(slot);
  Hash hash;
  hash.add(std::array{battle.battle, battle.turn, battle.rSeed, battle.genUID, battle.mis, battle.rSeedAI});
  for (const STeamInfo& team : battle.team) {
    hash.add(team.cmdAvatarID);
    hash.add(std::array{team.team_combo, team.max_team_combo});
  }
  // By value, as the fields cleared below must keep their values in the slot.
  for (Fighter fighter : battle.fighters()) {
    // Clients that are in step may still differ in these.
    SBattleParam& p = fighter.param;
    p.isAutoMode = p.isOnline = 0;
    p.aggregate[EAggregateIndex::ePlayerOnline_Count] = p.aggregate[EAggregateIndex::ePlayerChat] = 0;
    hash.add(fighter);
  }
  hash.add(battle.cmds);
  hash.add(battle.res);
  return static_cast<std::int32_t>(stir(hash.sum));
}

std::int64_t Engine::addFighter(const SBattleAvatar& fighter) {
  return gvg::addFighter(memory_->slots[0], fighter);
}

void Engine::applyPassives(int team) {
  // Play wants a list to write to. The effects go straight into slot 0, so the entries can be
  // dropped.
  SBattleCommandLogs unseen;
  Play play(*master_, memory_->slots[0], unseen);
  gvg::applyPassives(play, team);
}

void Engine::setAI(std::int64_t avatar_id, bool on) {
  // A fighter left to the AI is one whose player counts as offline. An unknown id changes nothing.
  if (Fighter* fighter = memory_->slots[0].find(avatar_id)) fighter->param.isOnline = !on;
}

void Engine::setAutoMode(std::int64_t avatar_id, bool on) {
  if (Fighter* fighter = memory_->slots[0].find(avatar_id)) fighter->param.isAutoMode = on;
}

void Engine::countChat(std::int64_t avatar_id) {
  if (Fighter* fighter = memory_->slots[0].find(avatar_id)) {
    int& lines = fighter->param.aggregate[EAggregateIndex::ePlayerChat];
    // Added in the wider type and then bounded, so a full counter doesn't overflow.
    lines = bounded(Wide{lines} + 1);
  }
}

bool Engine::addCommand(SBattleCommand& command) { return addCommand(memory_->slots[0], command); }

bool Engine::addCommand(SBattleContext& battle, SBattleCommand& command) const {
  return accept(*master_, battle, command);
}

bool Engine::executeTurn(std::span<char> text) {
  SBattleContext& battle = memory_->slots[0];
  // Set before the check, so a finished battle leaves an empty text and not that of an earlier
  // turn.
  if (!text.empty()) text[0] = 0;
  if (battle.isFinished()) return false;
  // The rules read the state before the turn while they write the new one, so they need a copy of
  // it.
  const SBattleContext before = battle;
  SBattleCommandLogs unseen;
  Story story;
  playTurn(*master_, before, battle, unseen, text.empty() ? nullptr : &story);
  // Numbered from the copy, as `battle` has moved on by now: a battle at turn 0 gets the text of
  // turn 1.
  if (!text.empty()) writeTextLog(story, before.turn + 1, text);
  return true;
}

const SBattleCommandLogs& Engine::generateLogs(int slot) {
  const SBattleContext& before = context(slot);
  // Emptied before the check, or a finished battle would return the entries of the turn before.
  memory_->logs.m_commandLogSize = 0;
  if (before.isFinished()) return memory_->logs;
  SBattleContext after = before;
  playTurn(*master_, before, after, memory_->logs);
  return memory_->logs;
}

const SBattleCommandLogs& Engine::generateContinueLogs(std::int64_t avatar_id) {
  SBattleContext after = context(1);
  Play play(*master_, after, memory_->logs);
  // Slot 0 decides whether the battle may go on, but the entries start from the shown state, so
  // the fighter has to be there as well.
  if (canContinue(avatar_id) && after.find(avatar_id)) continueBattle(play, avatar_id, context(0));
  return memory_->logs;
}

void Engine::applyLogs(int slot, int first, int count) {
  applyLogs(memory_->logs, first, count, memory_->slots.at(slot));
}

void Engine::applyLogs(const SBattleCommandLogs& logs, int first, int count, SBattleContext& battle) {
  const auto entries = logs.entries();
  // Widened, because `first` + `count` may exceed an int. A negative `first` shortens the range:
  // -2 and 5 apply entries 0 to 2.
  for (Wide i = std::max(first, 0); i < std::min(Wide{first} + count, std::ssize(entries)); ++i)
    apply(entries[i], battle);
}

bool Engine::canContinue(std::int64_t avatar_id) const {
  return gvg::canContinue(*master_, context(0), avatar_id);
}

std::optional<SBattleCommand> Engine::askAI(int progress, int team, int slot) const {
  return gvg::askAI(memory_->view(*master_, slot), progress, team);
}

SCommandStack Engine::commands(int slot) const {
  SCommandStack stack;
  const View view = memory_->view(*master_, slot);
  for (const SBattleCommand& command : view.commands()) stack.cmds[stack.cmdSize++] = command;
  return stack;
}

int Engine::clientInfos(int slot, SBattleClientInfo26& infos) const {
  const View view = memory_->view(*master_, slot);
  int count = 0;
  for (const Fighter& fighter : view.battle.fighters()) describe(view, fighter, infos[count++]);
  return count;
}

bool Engine::hasChangeRequest(int slot, std::int64_t front, std::int64_t rear) const {
  const Fighter *asked = context(slot).find(front), *asker = context(slot).find(rear);
  return asked && asker && hasAsked(*asked, *asker);
}

std::int64_t Engine::avatarOf(std::int64_t user_id) const {
  for (const Fighter& fighter : context(0).fighters())
    if (fighter.param.user_id == user_id && fighter.param.config.resset_id == 0) return fighter.id();
  return 0;
}

int Engine::query(int slot, EQueryInfo what, int param) const {
  const Master::Mission& mission = master_->missions[context(slot).mis];
  const bool isGuild = mission.kind == Master::Mission::Guild;
  switch (what) {
    case EQueryInfo::eTurnTime:
      return isGuild ? 10'000 : 5'000;
    case EQueryInfo::eBackGround:
      return mission.background;
    case EQueryInfo::eMaxWave:
      return mission.waves;
    case EQueryInfo::eBGM_FromWaveID:
      // Zero means that the wave has no tune of its own, and the mission's is used.
      if (const int music = master_->music[param]) return music;
      [[fallthrough]];
    case EQueryInfo::eBGM:
      return isGuild ? guildMusic(context(slot)) : missionMusic;
    case EQueryInfo::ePvPStartWaitTime:
      return 3'000;
    default:
      return 0;
  }
}

void Engine::targetsOf(int slot, const SBattleCommand& wish, Selection& list) const {
  list.clear();
  listTargets(memory_->view(*master_, slot), wish, list);
}

void Engine::targetsOfWaiting(std::int64_t avatar_id, Selection& list) const {
  // Emptied once before the loop, so the targets of several commands gather in one list. Clearing
  // keeps the capacity, and a reused list needn't allocate.
  list.clear();
  const View view = memory_->view(*master_, 1);
  for (const SBattleCommand& command : view.commands())
    if (command.avatar_id == avatar_id) listTargets(view, command, list);
}

SCommandDisplayInfo Engine::commandHint(std::int64_t viewer, int command, Selection& list) const {
  list.clear();
  const View view = memory_->view(*master_, 1);
  const auto found = std::ranges::find(view.commands(), command, &SBattleCommand::id);
  // For an unknown command only the two ids are filled in and the list stays empty. With an
  // unknown viewer the list is filled all the same.
  if (found == view.commands().end()) return {viewer, command};
  listTargets(view, *found, list);
  const Fighter* fighter = view.battle.find(viewer);
  return fighter ? hintOf(view, *found, *fighter) : SCommandDisplayInfo{viewer, command};
}

SAvatarDisplayInfo Engine::avatarHint(std::int64_t avatar_id, std::int64_t viewer) const {
  const View view = memory_->view(*master_, 1);
  const Fighter* fighter = view.battle.find(avatar_id);
  return fighter ? hintOf(view, *fighter, viewer) : SAvatarDisplayInfo{avatar_id, viewer};
}

}  // namespace gvg
