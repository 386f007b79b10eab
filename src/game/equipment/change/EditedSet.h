#pragma once
#include "game/avatars/UIAvatarUtility.h"
#include "protocol/Avatar.h"

// One set of one avatar while the player changes it. The store stays as it is until the server has agreed.
//
//   EditedSet edited(1, UIAvatarUtility::MAIN);
//   edited.Put(gdEquipIndex::eHead, equip_no);
//   if (edited.IsChangeEquip()) co_await netSeqAvatarEquip::Ask(edited.Request());
class EditedSet {
 public:
  using eEquip = UIAvatarUtility::eEquip;

  EditedSet() = default;
  EditedSet(int avatar_no, eEquip mode);

  eEquip mode() const { return mode_; }
  const gdAvatar* Avatar() const;  // as it is stored; null for an empty slot
  std::uint64_t GetCorrectNo(int slot) const { return numbers_[slot]; }
  bool IsChangeEquip() const { return numbers_ != stored(); }

  // ---- where a piece is
  int SlotOf(std::uint64_t equip_no) const;            // in this set; else gdEquipIndex::MAX
  eEquip GetEquipPlace(std::uint64_t equip_no) const;  // the avatar's other set that has it; else ALL
  bool IsWornByAnother(std::uint64_t equip_no) const;  // avatar
  bool IsUsedAll(std::uint64_t equip_no) const;        // in any of these

  void Put(int slot, std::uint64_t equip_no);  // 0 empties the slot
  // From the stored set on, each slot takes the strongest piece that nobody wears.
  void AutoSetting();

  // The avatar with the values that it would have. The fashion set shows no change.
  gdAvatar Compared() const;
  AvatarEquipRequestBody Request() const;

 private:
  gdAvatar::Set stored() const;
  void GetMostEquip(int slot);

  int avatar_no_ = 0;
  eEquip mode_ = UIAvatarUtility::MAIN;
  gdAvatar::Set numbers_{};
};
