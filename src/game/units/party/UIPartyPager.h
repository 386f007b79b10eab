#pragma once
#include "game/units/party/UIUnitTop_Party.h"
#include "ui/list/UIPager.h"

// The player's five parties as pages, with their arrows and marks (UI/party_pages).
//
//   _pager->OnPage = [this] { _spCard->SetData(_pager->Party().spcard_id); };
//   _pager->CreateList(Resource::ui_list_35, gdUserData::Party().ActivePartyId);
class UIPartyPager : public UIBase {
 public:
  UIPartyPager();

  std::function<void()> OnPage;              // another party is in the middle; the first, too
  UIUnitTop_Party::OnSlot OnTap, OnLongTap;  // on that one

  void CreateList(std::uint32_t res_id, int party_id);  // on this party's page, or else the first
  void SetEditing(bool on);                             // the page stays, and its empty slots invite
  void ForbidSwiping();

  UIUnitTop_Party& Panel() const { return *_units[_pages->Page()]; }
  const bsNetResCommonUParty& Party() const { return Panel().data(); }
  // Goes to the status screen of whoever stands there, if anybody does.
  void OpenStatus(int slot, bool isEnhanceEnable) const;

 private:
  std::vector<Ref<UIUnitTop_Party>> _units;
  Add<UIPager> _pages;
  Get<SceneObject> _arrowTF, _pageCountGrid;
  Add<UICommonButton> _leftBtn, _rightBtn;
  Get<UIScrollViewEx> _scroll;
  bool canSwipe_ = true;
};
