#pragma once
#include <algorithm>
#include <cstdint>

// The outfits and weapons of which a new avatar chooses one each.
namespace UIAvatarItemList {

inline constexpr std::uint16_t resEquipBody[] = {6, 7}, resEquipWeapon[] = {2, 3, 4, 5};
inline constexpr int resEquipBodyMax = std::size(resEquipBody), resEquipWeaponMax = std::size(resEquipWeapon);

inline std::uint16_t GetBodyId(int index) { return resEquipBody[std::clamp(index, 0, resEquipBodyMax - 1)]; }
inline std::uint16_t GetWeaponId(int index) {
  return resEquipWeapon[std::clamp(index, 0, resEquipWeaponMax - 1)];
}

}  // namespace UIAvatarItemList
