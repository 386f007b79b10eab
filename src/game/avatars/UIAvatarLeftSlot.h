#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/avatars/UIAvatarRender.h"
#include "ui/widgets/UICommonButton.h"

struct NewAvatar;

// One avatar of a carousel, from head to foot.
//
//   slot->InitSlot(avatar_no);
//   co_await slot->RoutineMakeTexture();
class UIAvatarLeftSlot : public UIBase {
 public:
  UIAvatarLeftSlot();

  std::function<void()> OnButtonNew;  // an empty slot's button, where the layout has one

  void InitSlot(int slot_no);
  Task<> RoutineMakeTexture();  // ends when it can be seen; leaves an avatar that is being made alone
  const gdAvatar* GetActiveAvatar() const;
  void PlayWin() { _render->PlayWin(); }

  void ShowMaking(const NewAvatar& avatar);  // again after each choice
  void UpdateSlot();                         // whoever is stored now, or nobody

  void OnAwake() override;

 private:
  int _slot_no = 0;
  bool _is_making = false;
  Add<UIAvatarRender> _render;
  Get<Picture> _texture;
  Get<Label> _name;
  Add<UICommonButton> _buttonNew;
};
