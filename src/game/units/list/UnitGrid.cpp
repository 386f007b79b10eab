/*
 * Shows the player's companions as a grid of icons whose marks and taps are set by the mode given
 * to Open. Data runs from UIUnitList_Sort::Result() into dataList, and from there row by row
 * through SetData into the icons. An OK in the sort dialog runs the same reload, so the mode stays
 * while the rows change.
 */
#include "game/units/list/UnitGrid.h"

#include "data/gdParty.h"
#include "data/gdRequest.h"
#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/UnitFacts.h"
#include "game/units/list/UIUnitList_Sort.h"
#include "game/units/status/UIUnitStatusView.h"

UnitGrid::UnitGrid() {
  grid.bind(this, "list_scroll/scrollview/grid");
  _unitCnt.bind(this, "anchor_top/subwin/label_num_00");
  _sortBtn.bind(this, "anchor_top/btn_sort_00");
}

Task<> UnitGrid::Download() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataUnit(gather);
  return gsDownload::CheckAndDownload(gather);
}

void UnitGrid::Open(Mode mode) {
  // Has to be set before ReloadList, because filling the rows calls mode_.mark.
  mode_ = std::move(mode);
  SetPageGuide(mode_.guide);
  // Counts all companions held, whatever the filter hides.
  _unitCnt->setText(std::to_string(gdUserData::Unit().Character.size()));
  _sortBtn->SetCallback([this] { UIUnitList_Sort::Open([this] { ReloadList(); }); });
  AddRow<UIIconTemplete00Base>(Resource::ui_icon_template_00, "unit_{0:D3}",
                               [this](auto& icon, int index) { SetData(icon, dataList[index]); });
  ReloadList();
}

void UnitGrid::ReloadList() {
  dataList = UIUnitList_Sort::Result();
  _sortBtn->CheckMark(UIUnitList_Sort::IsFiltered());
  InitListData(std::ssize(dataList));
}

void UnitGrid::SetData(UIIconTemplete00Base& icon, const gdUnit& unit) {
  ShowPicture(icon._iconTex, column(picturesOf(unit), &Table::M_UnitResSetRow::icon));
  // Wipes the icon before anything is set, so no mark of a companion shown there earlier stays.
  icon.Clear();
  icon.Level(unit.lv);
  icon.IsIrai(gdUserData::Request().IsAway(unit.unit_id));
  mode_.mark(icon, unit);

  icon._btn->SetButtonSe(-1);  // a tap that does nothing is silent
  // Keeps its own copy of the unit, since a reload replaces dataList.
  icon._btn->SetCallback([this, unit] { mode_.tap(unit); });
  if (!gsTutorial::IsFirstTutorial())
    icon._btn->SetCallbackLongTap([this, unit] { OpenStatus(unit, mode_.isEnhanceEnable); });
}

void UnitGrid::OpenStatus(const gdUnit& unit, bool isEnhanceEnable) {
  if (UIUnitStatusView::Open(unit, isEnhanceEnable)) gsSound::PlaySE(SE::SE_OK);
}

void UnitGrid::MarkParties(UIIconTemplete00Base& icon, const gdUnit& unit) {
  icon.IsUseParty(std::ranges::any_of(gdUserData::Party().PartyList, [&](const gdParty& party) {
    return std::ranges::count(party.unit_id, unit.unit_id) > 0;
  }));
}

void UnitGrid::MarkPartiesAndGreyAway(UIIconTemplete00Base& icon, const gdUnit& unit) {
  // The marks add up: whoever is away and in a party shows both.
  MarkParties(icon, unit);
  icon.IsDeactive(gdUserData::Request().IsAway(unit.unit_id));
}
