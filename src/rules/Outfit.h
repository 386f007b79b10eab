#pragma once
#include <array>
#include <cstdint>
#include <optional>

// What an avatar wears: the main, the second and the fashion set, with the numbers of the pieces in their
// five slots. 0 is an empty slot.
//
//   rules::Outfit outfit{avatar.equipment_id, avatar.sub_equipment_id, avatar.appearance_equipment_id};
//   rules::putOn(outfit, 1, {sword, hat});
namespace rules {

using EquipSet = std::array<std::uint64_t, 5>;
using Outfit = std::array<EquipSet, 3>;

// The type of M_Equip that fits a slot. The fashion set has no weapon and no second accessory.
std::optional<std::uint8_t> typeOfSlot(int set, int slot);

// A piece is worn once, so it leaves whichever other place it had on this avatar.
void putOn(Outfit& outfit, int set, const EquipSet& pieces);

}  // namespace rules
