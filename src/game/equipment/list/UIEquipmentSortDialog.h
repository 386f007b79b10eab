#pragma once
#include <functional>

#include "entities/gdEquipment.h"

// How a list of equipment is sorted and filtered, and the dialog that edits it.
//
//   UIEquipmentSortDialog::Open(_savedata, UIEquipmentSortDialog::ALL, [this] { MakeList(); });
//   UIEquipmentSortDialog::Arrange(_savedata, UIEquipmentSortDialog::ALL, pieces);
struct UIEquipmentSortDialog {
  enum eSortType { WEAPON, ACCE, AURA, OTHERS, MAKE, ALL };  // what is listed
  enum eSortBaseMode { AS, DES };
  enum eSortMode { TIME, FAV, RARE, LV, BP, ATK, DEF };
  enum eSpecial { SKILL, NONE };
  enum eQel { ENHA, EMIT, TARNS, MANI, CONJ, SPEC, NON };

  // Each list has its own. A mask without bits lets everything pass.
  struct SortValues {
    eSortBaseMode _sort_base_mode = DES;
    eSortMode _sort_mode = TIME;
    std::uint32_t _weapon = 0;     // by weapon_type
    std::uint32_t _protect = 0;    // by type - 1
    std::uint32_t _rare = 0;       // by rarity - 1
    std::uint32_t _speccial = 0;   // by eSpecial
    std::uint32_t _attribute = 0;  // by atk_attr
    std::uint32_t _qel = 0;        // by eQel
  };

  // Every tap changes `values` at once; `onResult` is only called after OK.
  static void Open(SortValues& values, eSortType type, std::function<void()> onResult);
  static bool IsFilter(const SortValues& values);
  // Leaves what passes the filter, in order. Equals keep the order that they have.
  static void Arrange(const SortValues& values, eSortType type, std::vector<gdEquipment>& pieces);
};
