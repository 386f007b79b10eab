#pragma once
#include <algorithm>

#include "entities/gdAvatar.h"

// What all screens ask that work on one avatar.
namespace UIAvatarUtility {

enum eEquip { MAIN, SUB, FASHION, ALL };

// A view that works on one avatar derives from this, too.
class AvatarScreen {
 public:
  virtual int GetAvatarActiveSlot() const = 0;  // the avatar's number, 1 to 3

 protected:
  ~AvatarScreen() = default;
};

int GetAvatarActiveSlotNo();        // of the current view; 0 when it is no such screen
const gdAvatar* GetActiveAvatar();  // null for an empty slot

// Whether one avatar, or any, wears the piece in one of its three sets.
bool IsUsed(int slot_no, std::uint64_t equip_no);
bool IsUsedAll(std::uint64_t equip_no);

// One of the first party's companions says this (an eID_UnitVoice), or else its avatar.
void PlayActivePartyVoice(int cue_id);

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
