#pragma once
#include "game/units/party/UIUnitTop_Party.h"
#include "ui/list/UIPager.h"

// The player's five parties as pages, with their arrows and marks (UI/party_pages).
//
//   _pager->OnPage = [this] { _spCard->SetData(_pager->Party().spcard_id); };
//   _pager->CreateList(Resource::ui_list_35, gdUserData::Party().ActivePartyId);
class UIPartyPager : public UIBase {
 public:
  std::function<void()> OnPage;              // another party is in the middle; the first, too
  UIUnitTop_Party::OnSlot OnTap, OnLongTap;  // on that one

  void CreateList(std::uint32_t res_id, int party_id);  // on this party's page, or else the first
  void SetEditing(bool on);                             // the page stays, and its empty slots invite
  void ForbidSwiping();

  UIUnitTop_Party& Panel() const { return *_units[_pages->Page()]; }
  const bsNetResCommonUParty& Party() const { return Panel().data(); }
  // Goes to the status screen of whoever stands there, if anybody does.
  void OpenStatus(int slot, bool isEnhanceEnable) const;

  const Bindings& GetInitialData() const override;

 private:
  std::vector<Ref<UIUnitTop_Party>> _units;
  Ref<UIPager> _pages;
  Ref<SceneObject> _arrowTF, _pageCountGrid;
  Ref<UICommonButton> _leftBtn, _rightBtn;
  Ref<UIScrollViewEx> _scroll;
  bool canSwipe_ = true;
};

// The special card of the party on the page (UI/party_card).
class SPCardData : public UIBase {
 public:
  void SetData(std::uint16_t spcard_id);
  void SetEditing(bool on);  // its button then leads to the choice of another
  void SetUsed(bool used);   // off where battles have no cards

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  void show();

  std::uint16_t _data = 0;
  bool _is_used = true, isEditing_ = false;
  Ref<UICommonButton> _btn;
  Ref<Label> _text, _name;
  Ref<SceneObject> _iconTF;
  Ref<Picture> _icon;
};
