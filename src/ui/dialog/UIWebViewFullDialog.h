#pragma once
#include "ui/dialog/UIWebViewDialogBase.h"

// Over the whole screen, with nothing but a mark to close it.
class UIWebViewFullDialog : public UIWebViewDialogBase {
 public:
  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::add("explain/view_05/web", &UIWebViewFullDialog::web_),
        Bind::add("btn_close_anchor/btn_close", &UIWebViewFullDialog::btnClose_),
    };
    return all;
  }
};
