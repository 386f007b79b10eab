#pragma once
#include "data/gdGuild.h"

// The card of a player, over a guild screen.
class UIGuildPlayerDetailDialog {
 public:
  // The guild is the one as whose member the player is shown; lists of candidates have none.
  static void Open(const gdGuild* /*guild*/, const gdGuildPlayer& /*player*/) {}
};
