/*
 * Knows which equipment type each slot takes, and moves pieces into a set.
 */
#include "rules/Outfit.h"

#include <algorithm>

#include "tables/ids/Values.h"

namespace rules {

std::optional<std::uint8_t> typeOfSlot(int set, int slot) {
  using Type = Table::eM_EquipEquipType;
  using Slots = std::array<std::optional<std::uint8_t>, 5>;
  constexpr Slots strong{Type::eWeapon, Type::eHead, Type::eBody, Type::eAccessory, Type::eAccessory};
  constexpr Slots fashion{std::nullopt, Type::eHead, Type::eBody, Type::eAura, std::nullopt};
  // `at` throws for a set beyond 2 or a slot beyond 4.
  return std::array{strong, strong, fashion}.at(set).at(slot);
}

void putOn(Outfit& outfit, int set, const EquipSet& pieces) {
  for (int slot = 0; slot < std::ssize(pieces); ++slot) {
    if (!typeOfSlot(set, slot)) continue;
    // Has to come before the writing, or it would erase the piece just put on.
    for (EquipSet& worn : outfit) std::ranges::replace(worn, pieces[slot], 0u);
    outfit[set][slot] = pieces[slot];
  }
}

}  // namespace rules
