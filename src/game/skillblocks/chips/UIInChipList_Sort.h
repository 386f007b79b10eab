#pragma once
#include "app/ClassWide.h"
#include "ui/list/SortValues.h"

// The one order and filter of all lists of chips.
struct UIInChipList_Sort {
  enum Key { Name, Date, Rarity, Level, Rank, Turn, Cost, Power };
  static inline SortValues& _savedata = ClassWide::ofPlayer(SortValues(Date));

  static void Open(std::function<void()> changed);
  static std::vector<std::uint64_t> Result();  // the numbers of the chips that pass
  static bool IsFiltered() { return _savedata.IsFiltered(); }
};
