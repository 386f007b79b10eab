#pragma once
#include "game/avatars/UIAvatarLeftSlot.h"
#include "ui/list/UIPager.h"

// The player's avatars side by side, of which the one in the middle can be chosen. It stands on
// ui_guild_avatar_select_left.
//
//   carousel->OnDecide = [this](const gdAvatar& avatar) { lead(avatar.avatar_no); };
//   carousel->FadeIn(leader_no);
class UIAvatarCarousel : public UIBase {
 public:
  using Hear = std::function<void(const gdAvatar& avatar)>;
  UIAvatarCarousel();

  Hear OnSlot;  // it has come into the middle; the first, too
  Hear OnDecide;

  void FadeIn(int avatar_no);  // on the first one if the player has no such avatar; the player must have one
  static int PlaceOf(int avatar_no);  // from 1

  void OnUpdate() override;

 private:
  const gdAvatar& GetActiveAvatar() const { return *_slots[_pager->Page()]->GetActiveAvatar(); }
  bool isMoving() const;
  Task<> RoutineMakeTextures();

  std::vector<Ref<UIAvatarLeftSlot>> _slots;
  Add<UIPager> _pager;
  Get<SceneObject> _page, _arrows;
  Add<UICommonButton> _buttonLeft, _buttonRight, _buttonDetail, _buttonDecide;
};
