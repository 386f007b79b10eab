// Fighters come and go. Handlers may ask and change the battle meanwhile, so each walk has its own copy.
#include "entities/CMissionManager.h"
#include "game/battle/core/facade/CBattle.h"
#include "gvg/CGvG.h"
#include "tables/gdTable.h"

namespace btl {
namespace {

std::unique_ptr<SBattleContext> copyOfBattle() {
  // The context is made on the heap and belongs to the caller, so a walk over it goes on
  // undisturbed when a handler changes the battle.
  return std::make_unique<SBattleContext>(CGvG::battleGetBattleContext(0));
}

// The edit works on a copy, which is then offered to the engine as a whole. A refusal is only
// logged, with what checkContext finds in the copy; the caller isn't told.
void editBattle(const auto& edit) {
  const auto battle = copyOfBattle();
  edit(*battle);
  if (!CGvG::battleSetBattleContext(*battle))
    Log::error(std::string("the battle can't be changed so: ") + gvg::checkContext(*battle));
}

// Slot 1 becomes a copy of the changed slot 0.
void editFighter(std::int64_t avatarID, const auto& edit) {
  // A fighter who isn't there is passed over, and the edit below may then use the result of find
  // without a check.
  if (!CGvG::battleGetBattleContext(0).find(avatarID)) return;
  editBattle([&](SBattleContext& battle) { edit(battle.find(avatarID)->param); });
  CGvG::battleCopy(1, 0);
}

// Points below zero ask for the maximum. With a maximum of 1000, -1 gives 1000, 7 gives 7, 0 stays
// 0 and 99999 gives 1000.
int within(int maximum, int points) { return points < 0 ? maximum : std::min(points, maximum); }

}  // namespace

void CBattle::restoreBattle(const SBattleContext& battle) {
  // A refused context ends it here, before the caches are emptied or any event is sent.
  if (!CGvG::battleSetBattleContext(battle)) return;
  avatars_.clear();
  cacheAllClear();
  // Fighters are announced before commands, so a handler that hears of a command has already heard
  // of its fighter.
  restoreBattle_Avatar();
  restoreBattle_Command();
}

void CBattle::restoreBattle_Avatar() {
  for (const auto battle = copyOfBattle(); const SBattleAvatar& fighter : battle->fighters()) {
    onAvatarListRegisterPre(fighter.id(), fighter);
    onAvatarListRegisterPost(fighter.id(), fighter);
  }
}

void CBattle::restoreBattle_Command() {
  for (const auto battle = copyOfBattle(); SBattleCommand & command : battle->commands()) {
    // The target is emptied in the copy alone; the command that waits in the engine keeps its own.
    command.tgt = 0;
    onCommandRegisterPost(ICmd::create(*this, command), ECommandRemoveReason::eNull);
  }
}

void CBattle::registerAvatar(const SBattleAvatar& avatar) {
  onAvatarListRegisterPre(avatar.id(), avatar);
  const std::int64_t id = CGvG::addBattleAvatar(avatar);
  if (!id) return;
  // The engine has given it its id and its row, and whoever builds its character asks the shown slot.
  CGvG::battleCopy(1, 0);
  // What was cached under this id is dropped before the update, so that it is read anew for the
  // newcomer.
  avatars_.erase(id);
  update();
  // The handlers get a copy of the row, since a reference into the context could change or move
  // under them when they change the battle.
  onAvatarListRegisterPost(id, SBattleAvatar(*getBattleContext(0).find(id)));
}

void CBattle::unregisterAllTeamAvatar(int team) {
  for (const auto battle = copyOfBattle(); const SBattleAvatar& fighter : battle->fighters())
    if (fighter.team() == team) onAvatarListUnregisterPre(fighter.id(), fighter);

  editBattle([&](SBattleContext& battle) {
    // Commands go before fighters, because their team is looked up through the fighter, whom find
    // would no longer give. Of 5 commands with 2 of this team, the 3 others move to the front in
    // their order, the last 2 places are blanked and cmdSize becomes 3.
    const auto orders = std::ranges::remove(battle.commands(), team, [&](const SBattleCommand& command) {
      return battle.find(command.avatar_id)->team();
    });
    std::ranges::fill(orders, SBattleCommand{});
    battle.cmds.cmdSize -= static_cast<int>(orders.size());
    const auto gone = std::ranges::remove(battle.fighters(), team, &SBattleAvatar::team);
    std::ranges::fill(gone, SBattleAvatar{});
    battle.avatars.avatarSize -= static_cast<int>(gone.size());
  });
}

void CBattle::setupNewBattle(std::int64_t avatarID, int wave) {
  if (!isSingleBattle(mis) || wave < 0 || wave >= mis.wave || wave >= std::ssize(waveIds_)) return;
  const int enemy = getEnemyTeam(avatarID);
  // The new enemies are built before anything is taken away, so a failure leaves the present wave
  // standing.
  const auto enemies = CMissionManager::createMisionEnemyListFromMissionWaveID(
      *gdTable::Instance(), waveIds_[wave], enemy, getTurn(1));
  if (!enemies) return Log::error("the next wave: " + enemies.error());

  // The events for both teams' commands go out while the engine still holds them; the edit after
  // the walk empties the list.
  for (const auto battle = copyOfBattle(); const SBattleCommand& command : battle->commands()) {
    const ICmd dropped{.avatarID = command.avatar_id, .nID = command.id};
    onCommandUnregisterPre(dropped, ECommandRemoveReason::eNull);
    onCommandUnregisterPost(dropped, ECommandRemoveReason::eNull);
  }
  editBattle([&](SBattleContext& battle) {
    battle.battle = wave;
    battle.cmds = {};
    for (STeamInfo& team : battle.team) team.cmdAvatarID = {}, team.team_combo = 0;
  });
  unregisterAllTeamAvatar(enemy);
  avatars_.clear();
  cacheAllClear();

  restoreMapBackGround(mis.info.at(wave).background);
  for (const SBattleAvatar& fighter : *enemies) registerAvatar(fighter);
  // The passive effects wait until the whole wave is registered.
  CGvG::applyAllAvatarPassiveEffect_cs2(enemy);
  editBattle([](SBattleContext& battle) { battle.res.mres = 0; });
  // The copies made by registerAvatar are older than the passive effects and the cleared mres, so
  // slot 1 is brought up to date once more.
  CGvG::battleCopy(1, 0);
  update();
}

void CBattle::setAvatarHP(std::int64_t avatarID, int hp) {
  editFighter(avatarID, [&](SBattleParam& p) { p.bs.hp = within(p.bs_max.hp, hp); });
}

void CBattle::setAvatarAura(std::int64_t avatarID, int aura) {
  editFighter(avatarID, [&](SBattleParam& p) { p.bs.op = within(p.bs_max.op, aura); });
}

void CBattle::setAvatarResetSkillCount(std::int64_t avatarID) {
  editFighter(avatarID, [](SBattleParam& p) {
    // Only the first skillCmdSize entries are in use, and the rest of the array is left alone.
    for (SCommandInfo& skill : std::span(p.skillCmds).first(p.skillCmdSize)) skill.remain = skill.usage_count;
  });
}

}  // namespace btl
