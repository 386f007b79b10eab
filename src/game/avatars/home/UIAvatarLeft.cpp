/*
 * Shows the avatar slots in a carousel, with the buttons for the slot in the middle. The pager
 * reports where it comes to rest through OnSlot; the owner answers with UpdateChangedSlot, which
 * sets marks and buttons for that page. Taps go out through callbacks or straight to other
 * screens, and those on the avatar's buttons count only while the carousel rests. Slots are
 * numbered from 1, pages and the _slots array from 0, so each crossing adds or takes away one.
 */
#include "game/avatars/home/UIAvatarLeft.h"

#include "data/gdUserDataAvatar.h"
#include "game/Screens.h"
#include "game/avatars/home/UIAvatarSubmenu.h"
#include "game/avatars/status/UIAvatarStatusView.h"
#include "game/tutorial/gsTutorial.h"

UIAvatarLeft::UIAvatarLeft() {
  _scroll.bind(this, "dummy_avatar/Scroll View");
  _pager.bind(this, "dummy_avatar/Scroll View/GameObject");
  _slots.bind(this, "dummy_avatar/Scroll View/GameObject/avatar{0}");
  _controls.bind(this, "avatar_left");
  _page.bind(_controls, "page");
  _buttonLeft.bind(_controls, "btn_arrow_l");
  _buttonRight.bind(_controls, "btn_arrow_r");
  _buttonPowerup.bind(_controls, "btn_powerup");
  _buttonEquip.bind(_controls, "btn_equip");
  _buttonAuramemory.bind(_controls, "btn_auramemory");
  _buttonDetail.bind(_controls, "btn_detail");
  _btnMission.bind(_controls, "anchor_btn_top/diff_mission_btn");
  _btnGuild.bind(_controls, "anchor_btn_top/diff_guild_btn");
}

void UIAvatarLeft::OnAwake() {
  for (int slot_no = 1; slot_no <= std::ssize(_slots); ++slot_no) {
    Slot(slot_no)->InitSlot(slot_no);
    Slot(slot_no)->OnButtonNew = [this, slot_no] {
      if (isResting() && !gsTutorial::IsFirstTutorial()) OnButtonNew(slot_no);
    };
  }
  _pager->SetMarks(marks());
  _pager->OnStand = [this](int page) { OnSlot(page + 1); };

  act(_buttonPowerup, [this] { OnButtonPowerup(); });
  act(_buttonEquip, [] { UIAvatarSubmenu::Open(UIAvatarSubmenu::Equip); });
  act(_buttonAuramemory, [] { UIAvatarSubmenu::Open(UIAvatarSubmenu::AuraMemory); });
  act(_buttonDetail, [this] {
    UIAvatarStatusView::SetMyAvatar(*GetActiveAvatar(), true);
    ViewHolder()->ChangeView(View::UIAvatarStatusView);
  });
  // Each of the two shows in one mode and asks for the other, hence false from the mission button.
  act(_btnMission, [this] { OnButtonEvent(false); });
  act(_btnGuild, [this] { OnButtonEvent(true); });
  gsTutorial::RegistLockButton(TLF_AvatarPowerUp, _buttonPowerup);
}

// Wraps an action so that it is dropped while the carousel moves or the middle slot is empty. That
// is why the action of _buttonDetail may dereference GetActiveAvatar() without a check.
void UIAvatarLeft::act(Ref<UICommonButton> button, std::function<void()> action) {
  button->SetCallback([this, action] {
    if (isResting() && GetActiveAvatar()) action();
  });
}

PageMarks UIAvatarLeft::marks() const {
  return {_page, _buttonLeft, _buttonRight,
          [](int page) { return !gdUserData::Avatar().GetAvatar(page + 1); }};
}

void UIAvatarLeft::FadeIn(int slot_no) {
  _pager->JumpTo(slot_no - 1);
  run(RoutineMakeTextures());
}

Task<> UIAvatarLeft::RoutineMakeTextures() {
  // One after another: the next slot starts when the one before it is done.
  for (const auto& slot : _slots) co_await slot->RoutineMakeTexture();
}

bool UIAvatarLeft::isResting() const {
  return _is_browsing && !_scroll->isDragging() && !_scroll->isIgnoreCallbacks();
}

void UIAvatarLeft::OnUpdate() { _controls->setActive(isResting()); }

// The first tutorial has one avatar to show, and goes on with that.
void UIAvatarLeft::SetBrowsing(bool on) {
  _is_browsing = on;
  _scroll->setEnabled(on && !gsTutorial::IsFirstTutorial());
  // At once, so that the buttons don't wait for the next frame to follow the change.
  OnUpdate();
}

void UIAvatarLeft::UpdateChangedSlot(bool isMission) {
  marks().Show(_pager->Page(), std::ssize(_slots));
  const bool isFilled = GetActiveAvatar();
  for (const auto& button : {_buttonPowerup, _buttonEquip, _buttonAuramemory, _buttonDetail})
    button->SetActive(isFilled);
  _btnMission->SetActive(isFilled && isMission);
  _btnGuild->SetActive(isFilled && !isMission);
}

PART(UIAvatarLeft);
