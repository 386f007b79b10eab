/*
 * Keeps a working copy of one equipment set in numbers_, filled from the stored avatar by the
 * constructor. Put() and AutoSetting() write to that copy, while the questions about where a piece
 * is also look at the stored sets of this avatar and of others. Compared() and Request() turn the
 * copy into a preview and a message for the server. The avatar is looked up anew on each call and
 * may be null.
 */
#include "game/equipment/change/EditedSet.h"

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "rules/Outfit.h"

EditedSet::EditedSet(int avatar_no, eEquip mode) : avatar_no_(avatar_no), mode_(mode), numbers_(stored()) {}

const gdAvatar* EditedSet::Avatar() const { return gdUserData::Avatar().GetAvatar(avatar_no_); }

gdAvatar::Set EditedSet::stored() const {
  const auto* set = UIAvatarUtility::GetEquipment(mode_, Avatar());
  return set ? *set : gdAvatar::Set{};
}

// A number that is not found gives the length of the array, which callers compare with
// gdEquipIndex::MAX.
int EditedSet::SlotOf(std::uint64_t equip_no) const {
  return static_cast<int>(std::ranges::find(numbers_, equip_no) - numbers_.begin());
}

EditedSet::eEquip EditedSet::GetEquipPlace(std::uint64_t equip_no) const {
  using namespace UIAvatarUtility;
  for (const eEquip other : {MAIN, SUB, FASHION})
    if (const auto* set = GetEquipment(other, Avatar());
        set && other != mode_ && std::ranges::count(*set, equip_no))
      return other;
  return ALL;
}

bool EditedSet::IsWornByAnother(std::uint64_t equip_no) const {
  return UIAvatarUtility::IsUsedAll(equip_no) && !UIAvatarUtility::IsUsed(avatar_no_, equip_no);
}

bool EditedSet::IsUsedAll(std::uint64_t equip_no) const {
  return SlotOf(equip_no) != gdEquipIndex::MAX || GetEquipPlace(equip_no) != UIAvatarUtility::ALL ||
         IsWornByAnother(equip_no);
}

void EditedSet::Put(int slot, std::uint64_t equip_no) {
  if (!Avatar()) return;
  // Clears the piece's former slot before filling the new one, so it is not in two slots: moving
  // piece 40 from the first accessory slot to the second turns 40, 0 into 0, 40. In the reverse
  // order the new entry would be erased too.
  std::ranges::replace(numbers_, equip_no, 0u);
  numbers_[slot] = equip_no;
}

void EditedSet::AutoSetting() {
  if (!Avatar()) return;
  for (int slot = 0; slot < gdEquipIndex::MAX; ++slot) GetMostEquip(slot);
}

// A piece has to beat the stored one. Of equals the last in the store is taken.
void EditedSet::GetMostEquip(int slot) {
  const auto valueOf = [&](const gdEquipment& piece) {
    return slot == gdEquipIndex::eWeapon ? piece.atk : piece.def;
  };
  numbers_[slot] = stored()[slot];
  const gdEquipment* worn = gdUserData::Equipment().GetEquipment(numbers_[slot]);
  // With a worn piece of 120, least is 121: another 120 is refused and a 121 taken. From then on
  // least is that 121 itself, so a later 121 replaces it. An empty slot starts at 0 and accepts a
  // piece of value 0.
  std::uint64_t least = worn ? valueOf(*worn) + 1ull : 0;
  for (const gdEquipment& piece : gdUserData::Equipment().Equipment) {
    const auto* master = piece.Master();
    if (!master || master->type != rules::typeOfSlot(mode_, slot) || valueOf(piece) < least) continue;
    // The first test covers pieces worn in the store, the second those already placed in this set,
    // so the two accessory slots do not take the same piece.
    if (UIAvatarUtility::IsUsedAll(piece.equip_no) || SlotOf(piece.equip_no) != gdEquipIndex::MAX) continue;
    numbers_[slot] = piece.equip_no;
    least = valueOf(piece);
  }
}

gdAvatar EditedSet::Compared() const {
  gdAvatar avatar = Avatar() ? *Avatar() : gdAvatar();
  if (mode_ == UIAvatarUtility::FASHION) return avatar;
  rules::Outfit outfit{avatar.equipment_id, avatar.sub_equipment_id, avatar.appearance_equipment_id};
  rules::putOn(outfit, mode_, numbers_);
  avatar.equipment_id = outfit[UIAvatarUtility::MAIN];
  avatar.sub_equipment_id = outfit[UIAvatarUtility::SUB];
  avatar.appearance_equipment_id = outfit[UIAvatarUtility::FASHION];
  return avatar;
}

AvatarEquipRequestBody EditedSet::Request() const {
  return {.avatar_no = static_cast<std::uint8_t>(avatar_no_),
          .division = static_cast<std::uint8_t>(mode_ + 1),
          .equip1 = numbers_[gdEquipIndex::eWeapon],
          .equip2 = numbers_[gdEquipIndex::eHead],
          .equip3 = numbers_[gdEquipIndex::eBody],
          .equip4 = numbers_[gdEquipIndex::eAccessory1],
          .equip5 = numbers_[gdEquipIndex::eAccessory2]};
}
