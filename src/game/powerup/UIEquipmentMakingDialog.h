#pragma once
#include "game/powerup/GrowthItems.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// Asks before growth items are spent, whether on a companion or on a piece of equipment.
class UIEquipmentMakingDialog : public UIModalBase {
 public:
  static Task<bool> Open(GrowthItems chosen);  // ends when it has gone; true: the player has agreed

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  void OnBack() override { close(false); }
  void close(bool agreed);

  Ref<UICommonButton> _btn_close, _btn_dialog_l, _btn_dialog_r;
  Ref<UIListBase> _list;
  Question<bool> _question;
};
