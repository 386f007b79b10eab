#pragma once
#include <algorithm>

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

// The most that is shown of a value.
constexpr std::int64_t GetAvatarParam999(std::int64_t param) { return std::min<std::int64_t>(param, 999); }
constexpr std::int64_t GetAvatarParam9999(std::int64_t param) { return std::min<std::int64_t>(param, 9999); }
constexpr std::int64_t GetAvatarParam99999(std::int64_t param) {
  return std::min<std::int64_t>(param, 99999);
}
constexpr std::int64_t GetAvatarParam999999(std::int64_t param) {
  return std::min<std::int64_t>(param, 999999);
}
inline constexpr auto GetAvatarParamLevel = GetAvatarParam999;
inline constexpr auto GetAvatarParamHP = GetAvatarParam999999;
inline constexpr auto GetAvatarParamMOP = GetAvatarParam99999;
inline constexpr auto GetAvatarParamSenryoku = GetAvatarParam99999;
inline constexpr auto GetAvatarParamPow = GetAvatarParam9999;
inline constexpr auto GetAvatarParamTough = GetAvatarParam9999;
inline constexpr auto GetAvatarParamSpeed = GetAvatarParam9999;
inline constexpr auto GetAvatarParamTech = GetAvatarParam9999;
inline constexpr auto GetAvatarParamSense = GetAvatarParam9999;
inline constexpr auto GetAvatarParamMental = GetAvatarParam9999;

}  // namespace UIAvatarUtility
