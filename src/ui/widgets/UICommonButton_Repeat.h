#pragma once
#include "ui/widgets/UICommonButton.h"

// A button that does its step again and again while it is held, such as plus and minus.
class UICommonButton_Repeat : public UICommonButton {
 public:
  using Inert = UICommonButton_Repeat;

  void wake() override {
    UICommonButton::wake();
    SetCallbackLongTap([this] { run(repeat()); });
  }

 private:
  Task<> repeat() {
    for (;;) {
      co_await realSeconds(0.1);
      if (button()->state() != ButtonState::Pressed) co_return;  // let go, or there is no further step
      OnTapButton();
    }
  }
};
