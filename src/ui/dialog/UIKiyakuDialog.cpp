/*
 * Closes with true or false, and keeps agreeing disabled at first.
 */
#include "ui/dialog/UIKiyakuDialog.h"

UIKiyakuDialog::UIKiyakuDialog() {
  labelTitle_.bind(this, "cap_header/Label_title");
  web_.bind(this, "explain/Sprite/web");
  btnLeft_.bind(this, "btn/btn_dialog_l");
  btnRight_.bind(this, "btn/btn_dialog_r");
  btnToggle_.bind(this, "btn/Toggle");
}

void UIKiyakuDialog::OnAwake() {
  // The flag is shared by these dialogs, so an earlier page's value must not count here.
  KiyakuRead = false;
  btnLeft_->SetCallback([this] { Close(false); });
  btnRight_->SetCallback([this] { Close(true); });
  btnRight_->setEnabled(false);
}
