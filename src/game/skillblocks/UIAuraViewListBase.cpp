/*
 * Keeps the content, the focus and the scroll place of a list of cells. A reload gathers the items
 * and hands their number to the base list; cells ask ShowForcus whether the marker is theirs. The
 * place is kept in the parent view, which still has it when the player comes back.
 */
#include "game/skillblocks/UIAuraViewListBase.h"

#include "ui/common/cmnUIUtility.h"
#include "ui/view/UIViewHolder.h"

UIAuraViewListButtonBase::UIAuraViewListButtonBase() {
  _btn.bind(this, "");
  _forcusTF.bind(this, "forcus_pos");
  _usedIcon.bind(this, "ic_equipment");
}

void UIAuraViewListButtonBase::OnAwake() {
  _forcusTF->setActive(false);
  IsUsed(false);
  _btn->SetButtonSe(-1);  // each gesture has a sound of its own
}

void UIAuraViewListFrame::OnAwake() {
  _parentView = ViewHolder()->Current().as<UIAuraViewListViewBase>();
  ReloadList();
  // Has to follow ReloadList, which scrolls to the top.
  if (_parentView && _parentView->IsFromTheBackButton()) SetScrollPosition(_parentView->resumeScrollPosition);
}

// The place is noted as it goes, since the scroll view is gone by the time the list hears of its end.
void UIAuraViewListFrame::update() {
  UIListBase::update();
  if (_parentView) _parentView->resumeScrollPosition = ScrollPosition();
}

void UIAuraViewListFrame::ReloadList() {
  ReloadListFixedPos();
  SetScrollPosition(0);
}

void UIAuraViewListFrame::ReloadListFixedPos() {
  _dataList = CreateDataList();
  object()->find("empty")->setActive(_dataList.empty());
  UpdateListData(static_cast<int>(_dataList.size()));
}

void UIAuraViewListFrame::SetForcus(AuraItem target, bool isForce) {
  // With 101 in focus, an unforced 101 gives 0 and clears it, while a forced 101 keeps it.
  _forcus = !isForce && target == _forcus ? 0 : target;
  _forcusObj->destroy();
  if (_forcus && FocusResId()) {
    _forcusObj = cmnUIUtility::CreatePrefab(FocusResId(), object());
    _forcusObj->setLayerOfTree(object()->layer());
    // Hidden until a cell takes it, since the item in focus may have no cell just now.
    _forcusObj->setActive(false);
  }
  for (const auto& btn : grid->object()->getAllInChildren<UIAuraViewListButtonBase>(false)) ShowForcus(*btn);
}

void UIAuraViewListFrame::ShowForcus(UIAuraViewListButtonBase& btn) {
  // Without the first test, a cell with no data, which is 0 too, would match an empty focus.
  const bool isForcus = _forcus && btn._data == _forcus;
  btn._forcusTF->setActive(isForcus);
  if (!isForcus) return;
  _forcusObj->setParent(btn._forcusTF);
  _forcusObj->setActive(true);
}
