#pragma once
#include "app/ClassWide.h"
#include "entities/gdUnit.h"
#include "ui/list/SortValues.h"

// How the player wants companions sorted and filtered: the same in all their lists.
class UIUnitList_Sort {
 public:
  enum Key { Date, Rarity, Level, HP, MOP, Cost, Friendly };  // in the dialog's order
  static inline SortValues& _savedata = ClassWide::ofPlayer<SortValues>();

  static void Open(std::function<void()> changed);
  static std::vector<gdUnit> Result();
  static bool IsFiltered() { return _savedata.IsFiltered(); }
};
