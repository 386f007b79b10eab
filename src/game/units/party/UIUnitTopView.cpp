/*
 * Shows the player's parties and lets one of them be edited, either from here or on behalf of a
 * screen that chooses a party for a battle. The optional edit_ decides the mode: while it is set,
 * the buttons save or fill the party, and the screens opened from here change it through
 * PartyEdit::Behind. On return OnStart builds the pages anew and draws the edit over its own page.
 * Saving or discarding ends in endEdit, which clears edit_ before it leaves the screen or switches
 * the mode.
 */
#include "game/units/party/UIUnitTopView.h"

#include "data/gdParty.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/header/UIHeaderTitle.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/party/SPCardData.h"
#include "game/units/party/UIPartyPager.h"
#include "protocol/Unit.h"
#include "tables/ids/eIdTutorial.h"

using Tutorial = Table::eIdTutorial;
using Voice = Table::eID_UnitVoice;

// ---- what is seen

struct UIUnitTop : UIBase {
  Add<UIPartyPager> _pager{this, ""};
  Add<SPCardData> _spCard{this, "anchor_bottom/spcard"};
  Add<UICommonButton> _partyEditBtn{this, "anchor_bottom/party_list_btn"};
  Get<Label> _partyEditBtnLabel{this, "anchor_bottom/party_list_btn/text"};
  Get<SceneObject> _btnSetTop{this, "btn_top"};
  Add<UICommonButton> _unitListBtn{this, "btn_top/btn_unit_00"};
  Add<UICommonButton> _unitEnhanceBtn{this, "btn_top/btn_unit_01"};
  Get<SceneObject> _btnSetEdit{this, "btn_change"};
  Add<UICommonButton> _autoSetBtn{this, "btn_change/btn00_s_01"};
  Add<UICommonButton> _allEditBtn{this, "btn_change/btn00_s_00"};

  void OnAwake() override {
    gsTutorial::RegistLockButton(TLF_UnitPowerUp, _unitEnhanceBtn);
    if (gsTutorial::IsFirstTutorial()) _pager->ForbidSwiping();
    // Set before OnStart calls CreateList, so the card of the first page is shown too.
    _pager->OnPage = [this] { _spCard->SetData(_pager->Party().spcard_id); };
  }

  // Draws over the panel in front without storing anything, so the page must be that of the same
  // party.
  void showParty(const bsNetResCommonUParty& party) {
    _pager->Panel().SetData(party);
    _spCard->SetData(party.spcard_id);
  }

  void showMode(bool isEditing) {
    _partyEditBtnLabel->setText(gdTable::GetString(isEditing ? Text::PARTY_EDIT_BUTTON_PARTYSAVE
                                                             : Text::PARTY_EDIT_BUTTON_PARTYEDIT));
    SetPageGuide(isEditing ? Text::VIEWCOMMENT_UnitTopEdit : Text::VIEWCOMMENT_UnitTop);
    _btnSetTop->setActive(!isEditing);
    _btnSetEdit->setActive(isEditing);
    _pager->SetEditing(isEditing);
    _spCard->SetEditing(isEditing);
  }
};
PART(UIUnitTop);

// ---- what happens

void UIUnitTopView::OnAwake() {
  // Taken out as it is read, so that it starts an edit once and a later visit begins normally.
  if (const auto party = std::exchange(MissionEditParty, {})) edit_ = {*party};
  party_id_ = edit_ ? edit_->party.party_id : gdUserData::Party().ActivePartyId;
  gsTutorial::InvalidTapInFirstTutorial();
}

Task<> UIUnitTopView::Load() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataParty(gather);
  gsDownload::UtilGatherAddUserDataAvatar(gather);
  gsDownload::UtilGatherAddUserDataUnit(gather);
  gsDownload::UtilGatherAddUserDataSpCard(gather);  // the automatic set may take any
  co_await gsDownload::CheckAndDownload(gather);
  co_await UIView::Load();
}

void UIUnitTopView::OnStart() {
  top = Show<UIUnitTop>(Resource::ui_unit_top);
  top->_pager->OnTap = [this](int slot) { onTap(slot); };
  // During an edit a long press on the avatar does nothing, and a unit's status opens without the
  // way to enhance it.
  top->_pager->OnLongTap = [this](int slot) {
    if (!edit_ || slot != UIUnitTop_Party::AvatarSlot) top->_pager->OpenStatus(slot, !edit_);
  };
  top->_pager->CreateList(Resource::ui_list_35, party_id_);
  // CreateList has drawn the parties as stored, so the unsaved changes go on top.
  if (edit_) top->showParty(edit_->party);
  showMode();

  top->_partyEditBtn->SetCallback([this] {
    if (!Holder()->IsDisableChange()) runAlone(edit_ ? SaveParty() : beginEdit());
  });
  top->_unitListBtn->SetCallback([] { Holder()->ChangeView(View::UIUnitListView); });
  top->_unitEnhanceBtn->SetCallback([] { Holder()->ChangeView(View::UIUnitEnhanceView); });
  top->_autoSetBtn->SetCallback([this] { autoSet(); });
  top->_allEditBtn->SetCallback([this] {
    // The focus is set once the change was accepted. A slot left from an earlier tap would
    // otherwise still count.
    if (edit_ && Holder()->ChangeView(View::UIUnitListView)) edit_->FocusSlotIdx = PartyEdit::WholeParty;
  });

  gsTutorial::InvalidTapInFirstTutorial();
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STEditParty1st);
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STEditParty2nd);
}

// Remembers the page for the next OnStart, which passes it to CreateList.
void UIUnitTopView::OnViewChange(int) { party_id_ = top->_pager->Party().party_id; }

void UIUnitTopView::showMode() {
  top->showMode(edit_.has_value());
  UIHeaderTitle::GetUIHeaderTitle(Holder())->SetTitle(
      gdTable::GetString(edit_ ? Text::VIEWTITLE_UnitEditParty : Text::VIEWTITLE_UnitTop));
}

Task<> UIUnitTopView::beginEdit() {
  // A copy of the party in front, with the focus back on the whole party.
  edit_ = {top->_pager->Party()};
  co_await ModeChange();
}

Task<> UIUnitTopView::ModeChange() {
  const auto header = UIHeaderTitle::GetUIHeaderTitle(Holder());
  header->Close();
  // The mode changes inside the fade, and only after the old title has closed, so the switch of
  // buttons isn't seen. The lambda may refer to header because the fade is awaited here.
  co_await Holder()->Fade([&]() -> Task<> {
    co_await until([&] { return !header->object()->isActive(); });
    header->Open();
    showMode();
  });
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STEditPartyReview, [] {
    if (gsTutorial::CheckStartUpFirstTutorial(Tutorial::eT_1STAllReview))
      Holder()->ChangeViewSoon(UIViewHolder::home);
  });
}

// A tap on somebody begins the edit, too.
void UIUnitTopView::onTap(int slot) {
  const bool isAvatar = slot == UIUnitTop_Party::AvatarSlot;
  // Leaves first: if that is refused, no edit has begun.
  if (!Holder()->ChangeView(isAvatar ? View::UIPartyAvatarSelectView : View::UIUnitListView)) return;
  if (!edit_) edit_ = {top->_pager->Party()};
  if (!isAvatar) edit_->FocusSlotIdx = slot;
  gsSound::PlayPartyEditVoice(edit_->party, Voice::Cancel, slot);
}

void UIUnitTopView::autoSet() {
  if (!edit_) return;
  // Changes the edit alone; the stored party stays until SaveParty, so backing out still undoes
  // it.
  edit_->AutoSet();
  top->showParty(edit_->party);
  gsSound::PlayPartyEditVoice(edit_->party, Voice::Decided, UIUnitTop_Party::AvatarSlot);
}

Task<> UIUnitTopView::SaveParty() {
  if (!edit_->IsComplete()) {
    co_await UIDialogHolder::Open(Dialog::PARTY_EDIT_SAVE_WARNING);
    co_return;
  }
  UnitPartyRequestBody request{edit_->party.party_id};
  // Sends the other stored parties along with the edited one, and skips those without an avatar.
  // With parties 1 and 3 stored and 2 being edited, the request holds 1, 2 and 3.
  for (int id = 1; id <= PartyEdit::PartySlotNum; ++id)
    if (const auto party = id == request.party_id ? edit_->party : PartyEdit::Stored(id); party.avatar_no)
      request.u_party.push_back(party);

  // In the first tutorial it saves without asking.
  if (!gsTutorial::IsFirstTutorial())
    if (co_await UIDialogHolder::Open(Dialog::PARTY_EDIT_SAVE_CONFIRM) != UINormalDialog::Right) co_return;
  // If the request fails, edit_ stays, and the player can save again.
  if (co_await netSeqUnitParty::Ask(request)) co_await endEdit();
}

void UIUnitTopView::OnBackButtonMethod() {
  if (Holder()->IsDisableChange()) return;
  if (edit_)
    runAlone(EditDestruction());
  else
    Holder()->BackView();
}

Task<> UIUnitTopView::EditDestruction() {
  // An unchanged party is left without a question.
  if (edit_->IsChangedParty() &&
      co_await UIDialogHolder::Open(Dialog::AURAMEMORY_EDIT_CHANGEVIEW) != UINormalDialog::Right)
    co_return;
  // The panel still shows the discarded party. This has to come before endEdit, which clears the
  // id it needs.
  top->showParty(PartyEdit::Stored(edit_->party.party_id));
  co_await endEdit();
}

// Screens that choose a party for a battle send the player here for one edit.
Task<> UIUnitTopView::endEdit() {
  // Cleared first, so that the way back below finds no changes to ask about.
  edit_.reset();
  const auto last = Holder()->PeekViewHistory();
  // 0 stands for an empty history and matches none of the views below, so the mode changes here
  // instead.
  const int from = last ? last->ViewId() : 0;
  if (from == View::UINormalMissionPartySelectView || from == View::UIEventMissionPartySelectView ||
      from == View::UIArenaEntryView)
    Holder()->BackViewSoon();
  else
    co_await ModeChange();
}

PART(UIUnitTopView);
