#pragma once
#include "ui/dialog/UIModalBase.h"

// The way from the avatar home to the screens of equipment, or to those of aura memories and chips.
//
//   UIAvatarSubmenu::Open(UIAvatarSubmenu::Equip);
class UIAvatarSubmenu : public UIModalBase {
 public:
  enum Mode { Equip, AuraMemory };

  static Ref<UIAvatarSubmenu> Open(Mode mode);

 private:
  void InitButtons(Mode mode);
  void OnBackground() override;
};
