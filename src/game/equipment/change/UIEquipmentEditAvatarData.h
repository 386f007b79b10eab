#pragma once
#include "entities/gdAvatar.h"
#include "ui/list/UIPager.h"

class Label;

// What an avatar's values would be in other equipment, and whether each is better or worse for it.
class UIEquipmentEditAvatarData : public UIBase {
 public:
  void UpdateInfo(const gdAvatar& after, const gdAvatar& before);

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  void UpdateBP(int after, int before);

  Ref<UIPager> _center;
  Ref<UICommonButton> _buttonLeft, _buttonRight;
  Ref<SceneObject> marks_;
  Ref<Label> _senryoku_value;
};
