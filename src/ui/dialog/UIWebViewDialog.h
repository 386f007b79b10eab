/*
 * Binds the title, page and cross of the base to this layout; the button below closes with false,
 * just as the cross does.
 */
#pragma once
#include "ui/dialog/UIWebViewDialogBase.h"

// With a title and a button below.
class UIWebViewDialog : public UIWebViewDialogBase {
 public:
  UIWebViewDialog() {
    labelTitle_.bind(this, "cap_header/Label_title");
    web_.bind(this, "explain/Sprite/web");
    btnClose_.bind(this, "btn_close_anchor/btn_close");
  }
  void OnAwake() override {
    btnCenter_->SetCallback([this] { Close(false); });
  }

 private:
  Add<UICommonButton> btnCenter_{this, "btn/btn_dialog_c"};
};
