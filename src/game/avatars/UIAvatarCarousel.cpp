#include "game/avatars/UIAvatarCarousel.h"

#include "engine/layout/UIScrollViewEx.h"
#include "game/Screens.h"
#include "game/avatars/status/UIAvatarStatusView.h"

const Bindings& UIAvatarCarousel::GetInitialData() const {
  using Self = UIAvatarCarousel;
  static const Bindings all{
      Bind::add("dummy_avatar/Scroll View/GameObject", &Self::_pager),
      Bind::below("avatar_left"),
      Bind::get("page", &Self::_page),
      Bind::get("arrows", &Self::_arrows),
      Bind::add("arrows/btn_arrow_l", &Self::_buttonLeft),
      Bind::add("arrows/btn_arrow_r", &Self::_buttonRight),
      Bind::add("btn_detail", &Self::_buttonDetail),
      Bind::add("btn00_mini_00", &Self::_buttonDecide),
  };
  return all;
}

void UIAvatarCarousel::FadeIn(int avatar_no) {
  const auto& avatars = gdUserData::Avatar().Character;
  _pager->SetMarks({_page, _buttonLeft, _buttonRight});
  _pager->SetPages(static_cast<int>(avatars.size()));
  _page->setActive(avatars.size() > 1);
  int first = 0;
  for (int page = 0; const gdAvatar& avatar : avatars) {
    if (avatar.avatar_no == avatar_no) first = page;
    _slots.emplace_back(_pager->PageObject(page++)->add<UIAvatarLeftSlot>())->InitSlot(avatar.avatar_no);
  }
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

Task<> UIAvatarCarousel::RoutineMakeTextures() {
  for (const auto& slot : _slots) co_await slot->RoutineMakeTexture();
}

bool UIAvatarCarousel::isMoving() const {
  const auto scroll = _pager->object()->getInParents<UIScrollViewEx>();
  return scroll->isDragging() || scroll->isIgnoreCallbacks();
}

void UIAvatarCarousel::OnUpdate() {
  _arrows->setActive(!isMoving());
  _buttonDecide->SetActive(!isMoving());
}
