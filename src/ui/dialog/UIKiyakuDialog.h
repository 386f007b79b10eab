#pragma once
#include "app/ClassWide.h"
#include "engine/touch/Toggle.h"
#include "ui/dialog/UIWebViewDialogBase.h"

// Terms of use: the player can agree once the page is there and ticked as read.
class UIKiyakuDialog : public UIWebViewDialogBase {
 public:
  static inline bool& KiyakuRead = ClassWide::ofGame(false);  // set when the page says that it is there

  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::get("cap_header/Label_title", &UIKiyakuDialog::labelTitle_),
        Bind::add("explain/Sprite/web", &UIKiyakuDialog::web_),
        Bind::add("btn/btn_dialog_l", &UIKiyakuDialog::btnLeft_),
        Bind::add("btn/btn_dialog_r", &UIKiyakuDialog::btnRight_),
        Bind::get("btn/Toggle", &UIKiyakuDialog::btnToggle_),
    };
    return all;
  }
  void OnAwake() override {
    KiyakuRead = false;
    btnLeft_->SetCallback([this] { Close(false); });
    btnRight_->SetCallback([this] { Close(true); });
    btnRight_->setEnabled(false);
  }
  void OnUpdate() override { btnRight_->setEnabled(KiyakuRead && btnToggle_->value()); }

 private:
  Ref<UICommonButton> btnLeft_, btnRight_;
  Ref<Toggle> btnToggle_;
};
