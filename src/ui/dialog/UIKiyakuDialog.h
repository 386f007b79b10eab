#pragma once
#include "app/ClassWide.h"
#include "engine/touch/Toggle.h"
#include "ui/dialog/UIWebViewDialogBase.h"

// Terms of use: the player can agree once the page is there and ticked as read.
class UIKiyakuDialog : public UIWebViewDialogBase {
 public:
  static inline bool& KiyakuRead = ClassWide::ofGame(false);  // set when the page says that it is there

  UIKiyakuDialog();
  void OnAwake() override;
  void OnUpdate() override { btnRight_->setEnabled(KiyakuRead && btnToggle_->value()); }

 private:
  Add<UICommonButton> btnLeft_, btnRight_;
  Get<Toggle> btnToggle_;
};
