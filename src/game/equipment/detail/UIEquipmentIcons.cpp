/*
 * Turns an equipment id or a piece's number into a picture, rarity and marks. A number is first
 * looked up in the player's store for its id, then the id leads through the master tables to the
 * picture; a failed lookup ends as id or picture 0. UIEquipmentIcons drives the main icon and
 * derives the two marks beside it from the same id.
 */
#include "game/equipment/detail/UIEquipmentIcons.h"

#include "engine/touch/TouchArea.h"
#include "entities/gdEquipment.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "tables/rows/M_WeaponMotion.h"

namespace {

// A weapon takes its picture from its motion row, 0 if that is missing; a kind not named below
// falls through to icon_k03.
std::uint32_t kindPictureOf(const Table::M_EquipRow& row) {
  using Type = Table::eM_EquipEquipType;
  if (row.type == Type::eWeapon) {
    const auto* motion = gdTable::Instance()->WeaponMotion.Item(row.weapon_motion_id);
    return motion ? motion->icon : 0;
  }
  constexpr std::uint32_t icon_k01 = 115051, icon_k02 = 115052, icon_k03 = 115053, icon_k04 = 115054;
  return row.type == Type::eHead        ? icon_k01
         : row.type == Type::eBody      ? icon_k02
         : row.type == Type::eAccessory ? icon_k04
                                        : icon_k03;
}

}  // namespace

std::uint32_t UIEquipmentIconBase::PictureOf(std::uint16_t equip_id) {
  const auto* row = gdTable::Instance()->Equip.Item(equip_id);
  const auto* look =
      row && row->avatar_res ? gdTable::Instance()->EquipResSet.Item(row->avatar_res) : nullptr;
  return look ? look->icon : 0;
}

// Clear comes before the lookups, so an unknown id keeps no rarity or marks of the piece before.
// The picture is set again only when its id differs from the last one.
void UIEquipmentIconBase::SetEquipId(std::uint16_t equip_id) {
  _equip_no = 0;
  Clear();
  const std::uint32_t picture = PictureOf(equip_id);
  if (std::exchange(picture_, picture) != picture) ShowPicture(_iconTex, picture);
  if (const auto* row = gdTable::Instance()->Equip.Item(equip_id)) Rarity(row->rarity);
}

void UIEquipmentIconBase::SetEquip(std::uint64_t equip_no) {
  const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
  SetEquipId(piece ? piece->equip_id : 0);
  // After SetEquipId, which resets the number to 0. It is kept even if the store has no such
  // piece.
  _equip_no = equip_no;
  if (!piece) return;
  Level(piece->lv);
  IsLock(piece->is_favorite);
  IsEquip(UIAvatarUtility::IsUsedAll(equip_no));
}

UIEquipmentIcons::UIEquipmentIcons() {
  _icon_1.bind(this, "icon_pos_1");
  _icon_2.bind(this, "icon_pos_2");
  _icon_3.bind(this, "icon_pos_3");
}

// It is only looked at: touches go to the row or the button that it lies on.
void UIEquipmentIcons::OnAwake() {
  _icon_1->_btn->setEnabled(false);
  _icon_1->object()->get<TouchArea>()->setEnabled(false);
}

void UIEquipmentIcons::SetEquip(std::uint64_t equip_no) {
  const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
  _icon_1->SetEquip(equip_no);
  SetEquipInf(piece ? piece->equip_id : 0);
}

void UIEquipmentIcons::SetEquipId(std::uint16_t equip_id) {
  _icon_1->SetEquipId(equip_id);
  SetEquipInf(equip_id);
}

void UIEquipmentIcons::SetEquipInf(std::uint16_t equip_id) {
  const auto* row = gdTable::Instance()->Equip.Item(equip_id);
  const bool isWeapon = row && row->type == Table::eM_EquipEquipType::eWeapon;
  ShowPicture(_icon_2, row ? kindPictureOf(*row) : 0);
  _icon_3->object()->setActive(isWeapon);
  // Also covers a missing row, so row can be dereferenced below.
  if (!isWeapon) return;
  _icon_3->setSpriteName(row->atk_attr == 1   ? "cmn_ic_class_c"
                         : row->atk_attr == 2 ? "cmn_ic_class_p"
                                              : "cmn_ic_class_g");
}
