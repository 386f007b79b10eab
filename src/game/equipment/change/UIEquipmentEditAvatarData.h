#pragma once
#include "entities/gdAvatar.h"
#include "ui/list/UIPager.h"

class Label;

// What an avatar's values would be in other equipment, and whether each is better or worse for it.
class UIEquipmentEditAvatarData : public UIBase {
 public:
  UIEquipmentEditAvatarData();
  void UpdateInfo(const gdAvatar& after, const gdAvatar& before);

  void OnAwake() override;

 private:
  void UpdateBP(int after, int before);

  Add<UIPager> _center;
  Add<UICommonButton> _buttonLeft, _buttonRight;
  Get<SceneObject> marks_;
  Get<Label> _senryoku_value;
};
