#pragma once
#include "ui/dialog/UIWebViewDialogBase.h"

// Over the whole screen, with nothing but a mark to close it.
class UIWebViewFullDialog : public UIWebViewDialogBase {
 public:
  UIWebViewFullDialog() {
    web_.bind(this, "explain/view_05/web");
    btnClose_.bind(this, "btn_close_anchor/btn_close");
  }
};
