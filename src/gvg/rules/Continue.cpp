/*
 * Lets a player who has lost a battle of the Single kind go on with it. canContinue tells whether
 * that is allowed; continueBattle then takes back turns where the mission limits them, moves the
 * waiting commands and the fighters' ready times by as much, and restores the HP of the player's
 * side.
 */
#include "gvg/rules/Strike.h"
#include "gvg/rules/Turn.h"

namespace gvg {
namespace {

constexpr int continueCard = 1, turnsGranted = 10;

void bringBack(Play& play, const Fighter& fighter, const Fighter& player) {
  play.removeEffects(
      fighter, [](const SEffect& e) { return kindOf(e).isAbout(Aspect::Ailments | Aspect::Fuses, -1); });
  if (fighter.isAlive())
    play.setPool(fighter, Aspect::HP, fighter.param.bs_max.hp);
  else
    revive(play, fighter, player, fighter.param.bs_max.hp);
}

}  // namespace

bool canContinue(const Master& master, const SBattleContext& battle, std::int64_t avatar_id) {
  const Fighter* player = battle.find(avatar_id);
  if (!player || master.missions[battle.mis].kind != Master::Mission::Single) return false;
  const SCommandInfo& card = player->param.specialCardCmd;
  const bool lost = battle.isFinished() && (battle.res.isTurnOver || battle.res.winTeam != player->team());
  return lost && card.cmd_id == continueCard && card.remain > 0;
}

void continueBattle(Play& play, std::int64_t avatar_id, const SBattleContext& live) {
  const SBattleContext& battle = play.battle;
  const Fighter& player = *battle.find(avatar_id);
  play.mark(ELogType::eLogType_ContinueBegin, player);
  const auto& skills = player.param.skillCmds;
  play.setUses(player, {skills[0].remain, skills[1].remain, skills[2].remain, skills[3].remain}, 0);

  const int limit = play.master.missions[battle.mis].turns;
  // With a limit of 30 and the battle at turn 30, the latest turn to start from is 20, so 10 are
  // taken back; at turn 12 none are. Without a limit nothing is taken back.
  const int back = limit ? std::max(0, battle.turn - std::max(0, limit - turnsGranted)) : 0;
  play.reopen(battle.turn - back);
  // A copy, so that the loop does not walk the list which changeCommand alters.
  const SCommandStack stack = battle.cmds;
  for (SBattleCommand command : std::span(stack.cmds).first(back ? stack.cmdSize : 0)) {
    command.trgTurn = std::max(0, command.trgTurn - back);
    play.changeCommand(command, ECommandChangeReason::eChange);
  }
  for (const Fighter& fighter : battle.fighters()) {
    const Fighter* itself = live.find(fighter.id());
    // Ready times move by 1000 for each turn taken back, and stop at 0.
    play.resume(fighter, itself ? *itself : fighter,
                bounded(fighter.param.work[ReadyAt] - Wide{1000} * back, 0, INT32_MAX));
    if (!areFoes(fighter, player)) bringBack(play, fighter, player);
  }
  play.mark(ELogType::eLogType_ContinueEnd, player);
}

}  // namespace gvg
