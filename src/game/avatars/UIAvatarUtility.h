#pragma once
#include "data/gdAvatar.h"

// What all screens ask that work on one avatar.
namespace UIAvatarUtility {

enum eEquip { MAIN, SUB, FASHION, ALL, NON = ALL };

// The numbers of the pieces in one of its sets; null for ALL, and without an avatar.
template <class Avatar>
auto* GetEquipment(eEquip mode, Avatar* avatar) {
  return !avatar           ? nullptr
         : mode == MAIN    ? &avatar->equipment_id
         : mode == SUB     ? &avatar->sub_equipment_id
         : mode == FASHION ? &avatar->appearance_equipment_id
                           : nullptr;
}

}  // namespace UIAvatarUtility
