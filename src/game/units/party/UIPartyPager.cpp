/*
 * Builds a panel for each party, lets the player page through them, and reports taps together with
 * changes of page. CreateList fills the panels from the stored parties, so an edit has to be drawn
 * over its page afterwards. Callers set OnPage before CreateList, whose final jump reports the
 * first page.
 */
#include "game/units/party/UIPartyPager.h"

#include "data/gdParty.h"
#include "engine/layout/UIScrollViewEx.h"
#include "entities/gdUnit.h"
#include "game/Screens.h"
#include "game/avatars/status/UIAvatarStatusView.h"
#include "game/units/party/PartyEdit.h"
#include "game/units/status/UIUnitStatusView.h"
#include "ui/common/cmnUIUtility.h"

UIPartyPager::UIPartyPager() {
  _arrowTF.bind(this, "arrow_panel");
  _leftBtn.bind(this, "arrow_panel/btn_arrow_l");
  _rightBtn.bind(this, "arrow_panel/btn_arrow_r");
  _scroll.bind(this, "party_chara_list/scroll_view");
  _pages.bind(this, "party_chara_list/scroll_view/partylist_sort");
  _pageCountGrid.bind(this, "page_list/anchor_pagecount");
}

void UIPartyPager::CreateList(std::uint32_t res_id, int party_id) {
  // Shared by the panels, so they use one cache of drawn pictures.
  const auto drawn = std::make_shared<UIUnitTop_Party::Drawn>();
  for (int page = 0; page < PartyEdit::PartySlotNum; ++page) {
    const auto object = cmnUIUtility::CreatePrefab(res_id, _pages->object());
    object->setName(formatText("party_{0:D2}", page));
    const auto panel = _units.emplace_back(object->add<UIUnitTop_Party>());
    panel->_cachedTex = drawn;
    panel->SetCallback([this](int slot) {
      // OnTap may be left unset, and is held back while the scroll view ignores callbacks.
      if (OnTap && !_scroll->isIgnoreCallbacks()) OnTap(slot);
    });
    panel->SetCallbackLong([this](int slot) { OnLongTap(slot); });
  }
  _pages->object()->get<Grid>()->reposition();

  // The avatar that is seen first is drawn first.
  const int first = std::clamp(party_id, 1, PartyEdit::PartySlotNum) - 1;
  std::array pages{0, 1, 2, 3, 4};
  // The nearest pages come first, the lower one before its equal: party 3 is page 2, which gives
  // 2, 1, 3, 0, 4.
  std::ranges::stable_sort(pages, {}, [&](int page) { return std::abs(page - first); });
  for (const int page : pages) _units[page]->SetData(PartyEdit::Stored(page + 1));

  // Tells which pages have no stored party; page 0 stands for party 1.
  _pages->SetMarks({_pageCountGrid, _leftBtn, _rightBtn, [](int page) {
                      return !gdUserData::Party().PartyList.contains(static_cast<std::uint8_t>(page + 1));
                    }});
  _pages->OnPage = [this](int) { OnPage(); };
  _pages->JumpTo(first);
}

void UIPartyPager::SetEditing(bool on) {
  _arrowTF->setActive(!on);
  _pageCountGrid->setActive(!on);
  // The end of an edit must not bring back swiping once it has been forbidden.
  _scroll->setEnabled(canSwipe_ && !on);
  for (const auto& panel : _units) panel->ShowAddButtons(on);
}

void UIPartyPager::ForbidSwiping() {
  canSwipe_ = false;
  _scroll->setEnabled(false);
}

void UIPartyPager::OpenStatus(int slot, bool isEnhanceEnable) const {
  if (slot == UIUnitTop_Party::AvatarSlot) {
    // The avatar is handed over only when the change of view was accepted.
    if (Panel().avatar() && ViewHolder()->ChangeView(View::UIAvatarStatusView))
      UIAvatarStatusView::SetMyAvatar(*Panel().avatar(), true);
  } else if (const gdUnit* unit = Panel().unit(slot)) {
    UIUnitStatusView::Open(*unit, isEnhanceEnable);
  }
}
