#pragma once
#include "gvg/LoadedMaster.h"
#include "gvg/rules/Dice.h"
#include "gvg/rules/Few.h"
#include "gvg/rules/Fighter.h"

namespace gvg {

// A fighter, or one of its commands.
struct Target {
  const Fighter* fighter;
  int command;  // its id, or 0
  ETargetReason reason;
};
using Targets = Few<Target, maxCommands>;

// Somebody who looks for targets.
struct Aim {
  const SBattleContext& battle;
  std::span<const SBattleCommand> commands;  // those that wait
  const Fighter& actor;
  std::int64_t chosen = 0;  // by the player
  int own = 0;              // the id of the command that aims: it is never its own target
  Dice* dice = nullptr;     // without them, all are kept among whom chance would choose
  bool isPassive = false;   // passives reach the fallen too, and no ailment misleads them

  Targets find(const Master::Line& line) const;
};

}  // namespace gvg
