#pragma once
#include <optional>

#include "gvg/Exchange.h"
#include "gvg/rules/Targets.h"

namespace gvg {

// What a fighter knows under this id; the attack for a change of places. Null when it has no such command.
const SCommandInfo* infoOf(const Fighter& fighter, EBattleCommandID id);

// Calls the function for each line of a command's skill sets, those of its chips too.
void forEachLine(const Master& master, const SCommandInfo& info, auto function) {
  for (const int set : info.efficacy_id)
    if (set)
      for (const Master::Line& line : master.skillSets[set]) function(line);
}

// On what terms a fighter can give a command.
struct Terms {
  int reasons = 0;  // why not: `EReasonAddCommand`
  int delay = 0, cost = 0, uses = 0;
};
Terms termsOf(const Master& master, const SBattleContext& battle, const Fighter& fighter,
              EBattleCommandID id);
bool accept(const Master& master, SBattleContext& battle, SBattleCommand& command);

// A slot as those see it who ask: what the live one has accepted since it was copied counts already.
class View {
 public:
  View(const Master& rules, const SBattleContext& shown, const SBattleContext& decides);

  const Master& master;
  const SBattleContext &battle, &live;

  std::span<const SBattleCommand> commands() const { return {commands_.begin(), commands_.end()}; }
  int auraOf(const Fighter& fighter) const;
  Terms terms(const Fighter& fighter, EBattleCommandID id) const;  // those that both slots allow
  Aim aim(const Fighter& actor, const SBattleCommand& command) const {
    return {battle, commands(), actor, command.tgt, command.id};
  }

 private:
  Few<SBattleCommand, maxCommands> commands_;
  Few<const SBattleCommand*, maxCommands> news_;
};

// Questions.cpp, AI.cpp
void describe(const View& view, const Fighter& fighter, SBattleClientInfo& info);
void listTargets(const View& view, const SBattleCommand& command,
                 std::vector<SSelectedAvatar>& list);  // adds
SCommandDisplayInfo hintOf(const View& view, const SBattleCommand& command, const Fighter& viewer);
SAvatarDisplayInfo hintOf(const View& view, const Fighter& fighter, std::int64_t viewer);
std::optional<SBattleCommand> askAI(const View& view, int progress, int team);

// Rows.cpp
bool canChangePlaces(const SBattleContext& battle, const Fighter& fighter);
bool hasAsked(const Fighter& front, const Fighter& rear);

}  // namespace gvg
