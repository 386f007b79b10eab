/*
 * Works out whether a plan can be carried out with what the player holds right now. Counts,
 * favourites and money are read from gdUserData at each call, so the answers follow changes there.
 * A recipe itself keeps just the plan, its materials and the numbers of the chosen pieces, with 0
 * for a slot that has none. IsReady asks IsOK slot by slot, and that relies on IsLacking, which
 * compares Owned with the need.
 */
#include "game/equipment/make/Recipe.h"

#include "data/gdItem.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Log.h"
#include "entities/gdEquipment.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/equipment/detail/UIEquipmentIcons.h"
#include "tables/gdTable.h"

std::uint32_t Recipe::Owned(int slot) const {
  const rules::Material& material = materials_[slot];
  if (material.isPiece())
    return static_cast<std::uint32_t>(
        std::ranges::count(gdUserData::Equipment().Equipment, material.id, &gdEquipment::equip_id));
  const gdItem* item = gdUserData::Item().Item.find(material.id);
  return item ? item->num : 0;
}

std::uint32_t Recipe::PictureOf(int slot) const {
  if (materials_[slot].isPiece()) return UIEquipmentIconBase::PictureOf(materials_[slot].id);
  const auto* item = gdTable::Instance()->Item.Item(materials_[slot].id);
  return item ? item->icon : 0;
}

std::string Recipe::NameOf(int slot) const {
  const std::uint16_t id = materials_[slot].id;
  if (materials_[slot].isItem()) {
    const auto* item = gdTable::Instance()->Item.Item(id);
    return item ? std::string(item->name) : "";
  }
  if (const auto* piece = gdTable::Instance()->Equip.Item(id)) return piece->name;
  Log::error("設計図テーブルの設定誤りの可能性あり");
  return "装備品";
}

bool Recipe::Takes(int slot, std::uint64_t equip_no) const {
  const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
  // A piece in this very slot isn't elsewhere, so a choice that was already made still passes when
  // it is asked about again.
  const bool isElsewhere = chosen_[slot] != equip_no && std::ranges::count(chosen_, equip_no) > 0;
  return piece && !piece->is_favorite && !isElsewhere && !UIAvatarUtility::IsUsedAll(equip_no);
}

void Recipe::DropWhatIsKept() {
  for (int slot = 0; slot < slots; ++slot)
    if (!Takes(slot, chosen_[slot])) chosen_[slot] = 0;
}

std::vector<std::uint64_t> Recipe::Pieces() const {
  std::vector<std::uint64_t> pieces(chosen_.begin(), chosen_.end());
  std::erase(pieces, 0);
  return pieces;
}

bool Recipe::IsLacking(int slot) const {
  const rules::Material& material = materials_[slot];
  std::uint32_t needed = material.num;
  // An open slot also has to leave enough for earlier slots of its kind and for filled ones. Say
  // two slots want one 104 each and one is owned: while both are open the first needs 1 and the
  // second 2, so the second lacks. Once the second is filled, the first needs 2 and lacks instead.
  if (material.isPiece() && chosen_[slot] == 0)
    for (int other = 0; other < slots; ++other)
      needed += materials_[other].isPiece() && materials_[other].id == material.id &&
                (other < slot || chosen_[other] != 0);
  return Owned(slot) < needed;
}

bool Recipe::IsOK(int slot) const {
  return !IsUsed(slot) || (!IsLacking(slot) && (materials_[slot].isItem() || chosen_[slot] != 0));
}

bool Recipe::IsTooDear() const { return gdUserData::General().Dovin() < plan_.cost; }

bool Recipe::IsReady() const {
  for (int slot = 0; slot < slots; ++slot)
    if (!IsOK(slot)) return false;
  return !IsTooDear();
}

bool Recipe::HasRoom() const {
  // Pieces that are put in make room: a bag with 2 of 2 passes with one chosen, as 2 < 3, but not
  // without, as 2 < 2 fails.
  return gdUserData::Equipment().Equipment.size() <
         gdUserData::General().EquipmentHolderMax() + Pieces().size();
}
