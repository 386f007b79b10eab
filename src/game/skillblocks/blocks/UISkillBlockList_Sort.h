#pragma once
#include "app/ClassWide.h"
#include "game/skillblocks/UIAuraViewListBase.h"
#include "ui/list/SortValues.h"

// How all lists of skill blocks are sorted and filtered, and the dialog in which the player chooses it.
struct UISkillBlockList_Sort {
  enum Key { Name, Date, Rarity, Level, Power, Cost, Turn, Size };
  static inline SortValues& _savedata = ClassWide::ofPlayer(SortValues(Date));

  static std::vector<AuraItem> Result();  // the player's blocks that pass, in their order
  static bool IsFiltered() { return _savedata.IsFiltered(); }
  static void Open(std::function<void()> changed);
};
