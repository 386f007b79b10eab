#pragma once
#include "app/ClassWide.h"
#include "engine/touch/Toggle.h"
#include "ui/dialog/UIWebViewDialogBase.h"

// Terms of use: the player can agree once the page is there and ticked as read.
class UIKiyakuDialog : public UIWebViewDialogBase {
 public:
  static inline bool& KiyakuRead = ClassWide::ofGame(false);  // set when the page says that it is there

  UIKiyakuDialog() {
    labelTitle_.bind(this, "cap_header/Label_title");
    web_.bind(this, "explain/Sprite/web");
  }
  void OnAwake() override {
    KiyakuRead = false;
    btnLeft_->SetCallback([this] { Close(false); });
    btnRight_->SetCallback([this] { Close(true); });
    btnRight_->setEnabled(false);
  }
  void OnUpdate() override { btnRight_->setEnabled(KiyakuRead && btnToggle_->value()); }

 private:
  Add<UICommonButton> btnLeft_{this, "btn/btn_dialog_l"};
  Add<UICommonButton> btnRight_{this, "btn/btn_dialog_r"};
  Get<Toggle> btnToggle_{this, "btn/Toggle"};
};
