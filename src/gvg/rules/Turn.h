#pragma once
#include "gvg/rules/Play.h"

namespace gvg {

// `after` becomes what a turn makes of `before`, and comes as a copy of it.
void playTurn(const Master& master, const SBattleContext& before, SBattleContext& after,
              SBattleCommandLogs& logs, Story* story = nullptr);

void applyPassives(Play& play, int team);  // of one team, or of both for any other number
void changeWeather(Play& play);            // to what it has for this turn

bool canContinue(const Master& master, const SBattleContext& battle, std::int64_t avatar_id);
void continueBattle(Play& play, std::int64_t avatar_id, const SBattleContext& live);

// The parts of a turn. An action makes at most so many strikes, and says how many it made.
int act(Play& play, SBattleCommand command, int mostStrikes);
bool changePlaces(Play& play, const Fighter& fighter, std::int64_t named);
void replaceFallen(Play& play);
void upkeep(Play& play, const Fighter& fighter);
void expire(Play& play, const Fighter& fighter);

}  // namespace gvg
