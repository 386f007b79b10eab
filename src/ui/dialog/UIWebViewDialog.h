#pragma once
#include "ui/dialog/UIWebViewDialogBase.h"

// With a title and a button below.
class UIWebViewDialog : public UIWebViewDialogBase {
 public:
  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::get("cap_header/Label_title", &UIWebViewDialog::labelTitle_),
        Bind::add("explain/Sprite/web", &UIWebViewDialog::web_),
        Bind::add("btn_close_anchor/btn_close", &UIWebViewDialog::btnClose_),
        Bind::add("btn/btn_dialog_c", &UIWebViewDialog::btnCenter_),
    };
    return all;
  }
  void OnAwake() override {
    btnCenter_->SetCallback([this] { Close(false); });
  }

 private:
  Ref<UICommonButton> btnCenter_;
};
