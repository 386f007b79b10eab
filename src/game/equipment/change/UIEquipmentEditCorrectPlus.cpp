/*
 * Keeps its own copy of one equipment set while the player changes it, and draws the panel from
 * that copy. Showing the panel copies the set in, focuses the head slot and draws. A tap on a slot
 * moves the focus and opens the list for that slot's type; a tap on a piece runs a check, and
 * sometimes a question, before the piece goes into the copy. Each change to the copy is followed
 * by UpdateIconAndSlot, which brings icons, avatar, list and values back in step. Saving is left
 * to the owner through OnDecide.
 */
#include "game/equipment/change/UIEquipmentEditCorrectPlus.h"

#include "app/ClassWide.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarRender.h"
#include "game/equipment/change/UIEquipmentEditAvatarData.h"
#include "game/equipment/list/PieceGrid.h"
#include "rules/Outfit.h"

namespace {

// The list gets the address of this one object at each opening, so all slots share the same sort
// values.
auto& slotListSettings = ClassWide::ofPlayer<PieceGrid::SortValues>();

std::string GetModeString(UIAvatarUtility::eEquip mode) {
  // Relies on the mode texts following one another in the order of eEquip.
  return gdTable::GetString(Text::EQUIP_MODE_MAIN + int{mode});
}

std::string GetPartsString(int accessory) {
  return gdTable::GetString(accessory == gdEquipIndex::eAccessory1 ? Text::EQUIP_TYPE_ACC_1
                                                                   : Text::EQUIP_TYPE_ACC_2);
}

UIEquipmentSortDialog::eSortType sortTypeOfPieces(std::uint8_t type) {
  using Type = Table::eM_EquipEquipType;
  return type == Type::eWeapon      ? UIEquipmentSortDialog::WEAPON
         : type == Type::eAccessory ? UIEquipmentSortDialog::ACCE
         : type == Type::eAura      ? UIEquipmentSortDialog::AURA
                                    : UIEquipmentSortDialog::OTHERS;
}

}  // namespace

UIEquipmentEditCorrectPlus::UIEquipmentEditCorrectPlus() {
  _slot.bind(this, "avatar0");
  picture_.bind(this, "avatar0/pos_avatar_top00");
  _btn_decide.bind(this, "anchor_btn_bottom/btn_decide");
  _btn_auto.bind(this, "anchor_btn_bottom/btn_autoset");
  _label_acc01.bind(this, "equip_pos/equip_02/accessory_0");
  acc01Name_.bind(this, "equip_pos/equip_02/name");
  setName_.bind(this, "set_name");
  _ui_equipment_list.bind(this, "");
  _ui_avatar_data.bind(this, "");
}

Ref<SceneObject> UIEquipmentEditCorrectPlus::slotObject(int slot) const {
  // The numbers in the object names differ from the slot indices: the weapon, index 0, is equip_03
  // and the head, index 1, is equip_00.
  constexpr int numbers[] = {3, 0, 1, 2, 4};  // by gdEquipIndex
  return object()->find(formatText("equip_pos/equip_{0:D2}", numbers[slot]));
}

void UIEquipmentEditCorrectPlus::OnAwake() {
  _slot->SetTexture(picture_);
  _btn_decide->SetCallback([this] { OnDecide(); });
  _btn_auto->SetCallback([this] {
    edited_.AutoSetting();
    UpdateIconAndSlot();
  });
  for (int slot = 0; slot < gdEquipIndex::MAX; ++slot) {
    cmnUIUtility::CreatePrefab(Resource::ic_forcus_cur, slotObject(slot)->find("ic_00/forcus_pos"));
    slotObject(slot)->find("ic_00")->add<UICommonButton>()->SetCallback([this, slot] {
      if (slot != _equip_type) UpdateForcus(slot);
    });
  }
}

// ---- what is seen

void UIEquipmentEditCorrectPlus::UpdateTop2Correct(const EditedSet& set) {
  SetActive(true);
  // Has to come before the calls below, which read the mode and the pieces from edited_.
  edited_ = set;
  const bool isFashion = set.mode() == UIAvatarUtility::FASHION;
  setName_->setText(GetModeString(set.mode()));
  _btn_auto->SetActive(!isFashion);
  _label_acc01->setText(isFashion ? "Aura" : "Accessory");
  acc01Name_->setText(isFashion ? gdTable::GetString(Text::EQUIP_TYPE_AURA)
                                : GetPartsString(gdEquipIndex::eAccessory1));
  const auto ground = slotObject(gdEquipIndex::eAccessory1)->find("ic_00/background")->get<Sprite>();
  ground->setSpriteName(isFashion ? "sortbg_04" : "sortbg_03");

  _slot->SetEquipMode(set.mode());
  _slot->SetAvatarData(set.Avatar());
  // Opens the list with the filter for this mode's head slot before UpdateIconAndSlot has it reset
  // its data.
  UpdateForcus(gdEquipIndex::eHead);
  UpdateIconAndSlot();
  run(_slot->RoutineNewRender());
}

void UIEquipmentEditCorrectPlus::UpdateCorrect2Top() {
  _slot->RemoveBare();
  UIAvatarRender::RerealseUITexture(picture_);
  SetActive(false);
}

void UIEquipmentEditCorrectPlus::UpdateForcus(int slot) {
  _equip_type = slot;
  for (int each = 0; each < gdEquipIndex::MAX; ++each)
    slotObject(each)->find("ic_00/forcus_pos")->setActive(each == slot);

  // The slot must exist in this mode, since its type is read without a test. UpdateIcon hides the
  // slots that don't exist, so they can't be tapped.
  const std::uint8_t type = *rules::typeOfSlot(edited_.mode(), slot);
  _ui_equipment_list->Open(
      {.columns = 3,
       .values = &slotListSettings,
       .sortType = sortTypeOfPieces(type),
       .leavesOut = [type](const gdEquipment& piece) { return piece.Master()->type != type; },
       .mark =
           [this](UIEquipmentIconBase& icon, const gdEquipment& piece) {
             // The marks read edited_ and _equip_type when an icon is drawn, not when the list is
             // opened, so a reset of the list data is enough to renew them after a change.
             icon.IsActive(piece.equip_no == edited_.GetCorrectNo(_equip_type));
             icon.IsEquip(edited_.IsUsedAll(piece.equip_no));
             icon.IsDeactive(edited_.IsWornByAnother(piece.equip_no));
           },
       .tap = [this](std::uint64_t equip_no) { run(choose(equip_no)); },
       .disequip = [this] { UpdateDecide(0); }});
}

void UIEquipmentEditCorrectPlus::UpdateIcon(int slot) {
  // An empty slot holds 0 and finds no piece; its icon is then hidden and its texture cleared.
  const gdEquipment* piece = gdUserData::Equipment().GetEquipment(edited_.GetCorrectNo(slot));
  const std::uint32_t picture = piece ? UIEquipmentIconBase::PictureOf(piece->equip_id) : 0;
  const auto icon = slotObject(slot)->find("ic_00/icon");
  slotObject(slot)->setActive(rules::typeOfSlot(edited_.mode(), slot).has_value());
  icon->setActive(picture != 0);
  icon->find("ic")->get<Picture>()->setTexture(picture ? cmnUtilities::CreateResource(picture) : nullptr);
}

void UIEquipmentEditCorrectPlus::UpdateIconAndSlot() {
  for (int slot = 0; slot < gdEquipIndex::MAX; ++slot) UpdateIcon(slot);
  _slot->SetEquipWeapon(edited_.GetCorrectNo(gdEquipIndex::eWeapon));
  _slot->SetEquipHead(edited_.GetCorrectNo(gdEquipIndex::eHead));
  _slot->SetEquipBody(edited_.GetCorrectNo(gdEquipIndex::eBody));
  _ui_equipment_list->ResetListData();
  // Without a stored avatar there is nothing to compare with, and the values stay as they were.
  if (const gdAvatar* stored = edited_.Avatar()) _ui_avatar_data->UpdateInfo(edited_.Compared(), *stored);
}

// ---- what happens

// A piece that this avatar wears elsewhere only moves when the player agrees.
Task<> UIEquipmentEditCorrectPlus::choose(std::uint64_t equip_no) {
  // SlotOf gives MAX for a piece outside this set, and GetEquipPlace gives ALL for one that is in
  // no other set of this avatar. A piece for which both hold goes in without a question.
  const int slot = edited_.SlotOf(equip_no);
  const UIAvatarUtility::eEquip place = edited_.GetEquipPlace(equip_no);
  if (slot == _equip_type || edited_.IsWornByAnother(equip_no)) co_return;
  if (const bool isInOtherSet = place != UIAvatarUtility::ALL; isInOtherSet || slot != gdEquipIndex::MAX) {
    const std::string from = isInOtherSet ? GetModeString(place) : GetPartsString(slot);
    const std::string to = isInOtherSet ? GetModeString(edited_.mode()) : GetPartsString(_equip_type);
    const DialogReplaceText question{Dialog::EQUIP_CHANGE_CONFIRM, {from, to}};
    if (co_await UIDialogHolder::Open(question) != UINormalDialog::Right) co_return;
  }
  UpdateDecide(equip_no);
}

// A number of 0 empties the focused slot, which is how the list's disequip button uses it.
void UIEquipmentEditCorrectPlus::UpdateDecide(std::uint64_t equip_no) {
  edited_.Put(_equip_type, equip_no);
  UpdateIconAndSlot();
}

PART(UIEquipmentEditCorrectPlus);
