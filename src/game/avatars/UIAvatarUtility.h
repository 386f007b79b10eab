#pragma once
#include <algorithm>

#include "engine/base/Ref.h"
#include "entities/gdAvatar.h"

class SceneObject;
struct NewAvatar;

// What all screens ask that work on one avatar.
namespace UIAvatarUtility {

enum eEquip { MAIN, SUB, FASHION, ALL, NON = ALL };

// A view that works on one avatar derives from this, too.
class AvatarScreen {
 public:
  virtual int GetAvatarActiveSlot() const = 0;                // the avatar's number, 1 to 3
  virtual int GetAvatarActiveSlotIndex() const { return 0; }  // its place in a carousel, from 1
  virtual eEquip GetEquipMode() const { return MAIN; }
  virtual bool IsMission() const { return true; }  // else the memory for guild battles is shown
  virtual void SetMissionMode(bool /*isMission*/) {}
  virtual const NewAvatar* GetNewAvatar() const { return nullptr; }  // null while none is being made

 protected:
  ~AvatarScreen() = default;
};

// What the current view says; 0, MAIN, true and null when it is no such screen.
int GetAvatarActiveSlotNo();
int GetAvatarActiveSlotIndexNo();
inline int GetAvatarActiveSlotId() { return GetAvatarActiveSlotNo() - 1; }
inline int GetAvatarActiveSlotIndex() { return GetAvatarActiveSlotIndexNo() - 1; }
eEquip GetEquipMode();
bool IsMissionMode();
void SetMissionMode(bool isMission);
const NewAvatar* GetNewAvatar();

const gdAvatar* GetActiveAvatar();  // null for an empty slot
inline bool IsEmptyActiveSlot() { return !GetActiveAvatar(); }

// Begins to load what the player's avatars wear. Before a view's layouts, so that all come together.
void LoadAvatars();

// Whether one avatar, or any, wears the piece in one of its three sets.
bool IsUsed(int slot_no, std::uint64_t equip_no);
bool IsUsedAll(std::uint64_t equip_no);

// Puts a marker onto a button.
void SetForcus(Ref<SceneObject> button, Ref<SceneObject> forcus);

// One of the first party's companions says this (an eID_UnitVoice), or else its avatar. A handle for gsSound;
// 0 when nobody can.
std::uint32_t PlayActivePartyVoice(int cue_id);

// The numbers of the pieces in one of its sets; null for ALL, and without an avatar.
template <class Avatar>
auto* GetEquipment(eEquip mode, Avatar* avatar) {
  return !avatar           ? nullptr
         : mode == MAIN    ? &avatar->equipment_id
         : mode == SUB     ? &avatar->sub_equipment_id
         : mode == FASHION ? &avatar->appearance_equipment_id
                           : nullptr;
}

// What its equipment adds up to; nothing without an avatar, who has bare hands.
inline std::uint32_t GetAvatarAtk(const gdAvatar* avatar) { return avatar ? avatar->getAtk() : 0; }
inline std::uint32_t GetAvatarDef(const gdAvatar* avatar) { return avatar ? avatar->getDef() : 0; }
inline std::uint32_t GetAvatarTurn(const gdAvatar* avatar) {
  return avatar ? avatar->getTurn() : gdAvatar().getTurn();
}

// On an avatar's way up: all that a level takes, and what it takes from the one before. 0 beyond the last.
std::uint32_t GetTotalExp(int lv);
std::uint32_t GetNextExp(int lv);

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

inline std::string GetStringAvatarParam9999(std::int64_t param) {
  return std::to_string(GetAvatarParam9999(param));
}
inline std::string GetStringAvatarParam99999(std::int64_t param) {
  return std::to_string(GetAvatarParam99999(param));
}
inline std::string GetStringAvatarParam999999(std::int64_t param) {
  return std::to_string(GetAvatarParam999999(param));
}

}  // namespace UIAvatarUtility
