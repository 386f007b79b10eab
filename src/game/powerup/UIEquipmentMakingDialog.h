#pragma once
#include "game/powerup/GrowthItems.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// Asks before growth items are spent, whether on a companion or on a piece of equipment.
class UIEquipmentMakingDialog : public UIModalBase {
 public:
  UIEquipmentMakingDialog();
  static Task<bool> Open(GrowthItems chosen);  // ends when it has gone; true: the player has agreed

  void OnAwake() override;

 private:
  void OnBack() override { close(false); }
  void close(bool agreed);

  Add<UICommonButton> _btn_close, _btn_dialog_l, _btn_dialog_r;
  Add<UIListBase> _list;
  Question<bool> _question;
};
