#include "gvg/rules/Turn.h"

namespace gvg {
namespace {

using enum EAggregateIndex;

constexpr int nobody = 2;

// How much of a turn is played, or was.
struct Extent {
  int actions = INT32_MAX;
  int strikes = INT32_MAX;  // of the first action
};

bool stands(const SBattleContext& battle, int team) { return battle.team[team].btl_pow > 0; }
bool isDecided(const SBattleContext& battle) { return !stands(battle, 0) || !stands(battle, 1); }

int winnerAtTimeUp(const Play& play) {
  if (play.master.missions[play.battle.mis].kind == Master::Mission::Single) return 0;
  const auto& [red, blue] = play.battle.team;
  const Wide lead = Wide{red.btl_pow} * blue.btl_pow_max - Wide{blue.btl_pow} * red.btl_pow_max;
  return lead > 0 ? 0 : lead < 0 ? 1 : nobody;
}

// Changes each command for which `change` says so.
void changeCommands(Play& play, ECommandChangeReason reason, auto change) {
  const SCommandStack stack = play.battle.cmds;
  for (SBattleCommand command : std::span(stack.cmds).first(stack.cmdSize))
    if (change(command)) play.changeCommand(command, reason);
}

void countTurn(Play& play) {
  const int played = turnsPlayed(play.battle) + 1;
  for (const Fighter& fighter : play.battle.fighters()) {
    play.count(fighter, eClearTurn, Wide{played} - fighter.param.aggregate[eClearTurn]);
    // Also when it adds nothing: clients that disagree on who is online must still count the same entries.
    play.count(fighter, ePlayerOnline_Count, fighter.param.isOnline && fighter.param.user_id);
  }
}

Extent playActions(Play& play, const Extent& most) {
  const SBattleContext& battle = play.battle;
  Extent done{0, 0};
  while (done.actions < most.actions && !play.overflows() && !isDecided(battle) && battle.cmds.cmdSize &&
         battle.commands()[0].trgTurn <= battle.turn) {
    const bool first = done.actions++ == 0;
    const int strikes = act(play, battle.commands()[0], first ? most.strikes : INT32_MAX);
    if (first) done.strikes = strikes;
  }
  return done;
}

Extent playOnce(Play& play, const Extent& most) {
  const SBattleContext& battle = play.battle;
  const int limit = play.master.missions[battle.mis].turns;
  play.show(EAvatarAction::eTurnBegin, nullptr);
  // A wave that follows a win in the last turn has no turn of its own.
  if (limit && battle.turn >= limit) {
    play.nextTurn(battle.turn);
    play.finish(winnerAtTimeUp(play), true);
    return {0, 0};
  }

  changeCommands(play, ECommandChangeReason::eChange,
                 [](SBattleCommand& c) { return c.status0 > 0 && c.status0--; });
  changeWeather(play);
  const Extent done = playActions(play, most);
  if (!isDecided(battle))
    for (const Fighter& fighter : battle.fighters()) upkeep(play, fighter);
  for (const Fighter& fighter : battle.fighters()) expire(play, fighter);
  replaceFallen(play);
  changeCommands(play, ECommandChangeReason::eChange, [&](SBattleCommand& c) {
    return c.trgTurn <= battle.turn && (c.trgTurn = battle.turn + 1);
  });
  countTurn(play);

  play.nextTurn(battle.turn + 1);
  play.writeFigures();
  if (isDecided(battle))
    play.finish(stands(battle, 0) ? 0 : stands(battle, 1) ? 1 : nobody, false);
  else if (battle.turn == limit)
    play.finish(winnerAtTimeUp(play), true);
  return done;
}

}  // namespace

// A turn whose log is too long is played again with less: the last action is put off, and the first one loses
// its last strike. No estimate could tell as exactly what fits, and it is rarely needed.
void playTurn(const Master& master, const SBattleContext& before, SBattleContext& after,
              SBattleCommandLogs& logs, Story* story) {
  for (Extent most;; after = before) {
    Play play(master, after, logs, story);
    const Extent done = playOnce(play, most);
    if (!play.overflows() || done.actions == 0) return;
    most = done.actions == 1 && done.strikes > 0 ? Extent{1, done.strikes - 1} : Extent{done.actions - 1};
  }
}

}  // namespace gvg
