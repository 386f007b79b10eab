/*
 * Gives the lists of chips their common cells, order and filter. CreateDataList() takes the
 * numbers from UIInChipList_Sort, and each cell looks its chip up by number when it is filled.
 * Closing the loop, the sort button opens the dialog, whose callback reloads the list.
 */
#include "game/skillblocks/chips/UIInChipListBase.h"

#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipList_Sort.h"

UIInChipList_Button::UIInChipList_Button() {
  _deactive.bind(this, "ic_deactive");
  _favorite.bind(this, "ic_lock");
  _levelTF.bind(this, "level");
  _level.bind(this, "level/level_value");
  _iconTex.bind(this, "icon/ic");
}

void UIInChipList_Button::SetData(AuraItem inchip_no) {
  // The picture is loaded only when the cell gets another chip. Level and favourite mark are set
  // each time, since they can change while the number stays the same.
  const bool isAnother = std::exchange(_data, inchip_no) != inchip_no;
  const gdInchip* chip = ChipFacts::owned(inchip_no);
  // For a number that isn't owned, the cell keeps its former looks, though _data already holds the
  // new number.
  if (!chip) return;
  _levelTF->setActive(true);
  _level->setText(std::to_string(chip->lv));
  _favorite->setActive(chip->is_favorite);
  if (isAnother) ShowPicture(_iconTex, chip->Master()->icon);
}

void UIInChipListBase::OnAwake() {
  _sortBtn->SetCallback([this] { UIInChipList_Sort::Open([this] { ReloadList(); }); });
  UIAuraViewListBase::OnAwake();
}

std::uint32_t UIInChipListBase::ResId() const { return Resource::ui_icon_template_00; }
std::uint32_t UIInChipListBase::FocusResId() const { return Resource::ic_forcus_cur2; }

UIInChipListBase::Items UIInChipListBase::CreateDataList() {
  // Set here so that the mark agrees with the filter that Result() applies next.
  _sortBtn->CheckMark(UIInChipList_Sort::IsFiltered());
  return UIInChipList_Sort::Result();
}

void UIInChipListBase::OnTapButton(UIInChipList_Button& btn) {
  SetForcus(btn._data, false);
  gsSound::PlaySE(SE::SE_SELECT);
}

void UIInChipListBase::OnChangeButton(UIInChipList_Button& btn, AuraItem inchip_no) {
  UIAuraViewListBase::OnChangeButton(btn, inchip_no);
  btn.IsUsed(IsUsedIcon(inchip_no));
}

bool UIInChipListBase::IsUsedIcon(AuraItem inchip_no) const {
  return gdUserData::SkillBlock().SlotOf(inchip_no, gdUserData::Belongings()).has_value();
}
