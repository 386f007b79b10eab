#pragma once
#include <functional>

#include "data/gdEquipment.h"

// How a list of equipment is sorted and filtered, and the dialog that edits it. It has no layouts yet.
struct UIEquipmentSortDialog {
  enum eSortType { WEAPON, ACCE, AURA, OTHERS, MAKE, ALL };
  struct SortValues {};  // each list has its own

  static void Open(SortValues& /*values*/, eSortType /*type*/, std::function<void()> /*onResult*/) {}
  static bool IsFilter(const SortValues& /*values*/) { return false; }
  // Leaves what passes the filter, in order.
  static void Arrange(const SortValues& /*values*/, eSortType /*type*/,
                      std::vector<gdEquipment>& /*pieces*/) {}
};
