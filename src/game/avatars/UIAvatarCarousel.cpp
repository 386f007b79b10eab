/*
 * Lays out the player's avatars as pages, one slot each, and reports the one in the middle. The
 * slots are made in the order of the pages, so the current page number is also the index into
 * _slots. OnSlot and OnDecide belong set before FadeIn, which jumps to the first avatar and
 * connects the buttons.
 */
#include "game/avatars/UIAvatarCarousel.h"

#include "data/gdUserDataAvatar.h"
#include "engine/layout/UIScrollViewEx.h"
#include "game/Screens.h"
#include "game/avatars/status/UIAvatarStatusView.h"

UIAvatarCarousel::UIAvatarCarousel() {
  _pager.bind(this, "dummy_avatar/Scroll View/GameObject");
  _page.bind(this, "avatar_left/page");
  _arrows.bind(this, "avatar_left/arrows");
  _buttonLeft.bind(this, "avatar_left/arrows/btn_arrow_l");
  _buttonRight.bind(this, "avatar_left/arrows/btn_arrow_r");
  _buttonDetail.bind(this, "avatar_left/btn_detail");
  _buttonDecide.bind(this, "avatar_left/btn00_mini_00");
}

void UIAvatarCarousel::FadeIn(int avatar_no) {
  const auto& avatars = gdUserData::Avatar().Character;
  _pager->SetMarks({_page, _buttonLeft, _buttonRight});
  _pager->SetPages(static_cast<int>(avatars.size()));
  _page->setActive(avatars.size() > 1);
  int first = 0;
  for (int page = 0; const gdAvatar& avatar : avatars) {
    // With avatars 1, 3 and 4, asking for 3 opens page 1. An unknown number leaves page 0.
    if (avatar.avatar_no == avatar_no) first = page;
    _slots.emplace_back(_pager->PageObject(page++)->add<UIAvatarLeftSlot>())->InitSlot(avatar.avatar_no);
  }
  // Set before the jump below, so the avatar it lands on is reported too.
  _pager->OnPage = [this](int) {
    if (OnSlot) OnSlot(GetActiveAvatar());
  };
  _pager->JumpTo(first);

  _buttonDecide->SetCallback([this] { OnDecide(GetActiveAvatar()); });
  _buttonDetail->SetCallback([this] {
    if (isMoving()) return;
    UIAvatarStatusView::SetMyAvatar(GetActiveAvatar(), true);
    ViewHolder()->ChangeView(View::UIAvatarStatusView);
  });
  run(RoutineMakeTextures());
}

int UIAvatarCarousel::PlaceOf(int avatar_no) {
  // Counts the avatars up to this number: among 1, 3 and 4, avatar 3 is in place 2.
  return static_cast<int>(std::ranges::count_if(
      gdUserData::Avatar().Character, [&](const gdAvatar& one) { return one.avatar_no <= avatar_no; }));
}

Task<> UIAvatarCarousel::RoutineMakeTextures() {
  // One after the other: each slot's picture is finished before the next is begun.
  for (const auto& slot : _slots) co_await slot->RoutineMakeTexture();
}

bool UIAvatarCarousel::isMoving() const {
  const auto scroll = _pager->object()->getInParents<UIScrollViewEx>();
  return scroll->isDragging() || scroll->isIgnoreCallbacks();
}

void UIAvatarCarousel::OnUpdate() {
  // While the pages move the middle isn't settled, so nothing can be decided.
  _arrows->setActive(!isMoving());
  _buttonDecide->SetActive(!isMoving());
}
