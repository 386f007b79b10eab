#pragma once
#include "game/powerup/Powerup.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UITabs.h"

// What a power-up has brought: the levels before and after, and pages of values, which the caller fills.
class UIPowerupWnd : public UIModalBase {
 public:
  UIPowerupWnd();

  static Ref<UIPowerupWnd> Open(const std::string& name1, const std::string& name2, PowerupLevel before,
                                PowerupLevel after);

  // The buttons below "tab" that are wanted, each with its page. The first is chosen.
  void SetTabs(std::initializer_list<std::pair<const char*, const char*>> buttonsAndPages);

  void OnAwake() override;

 private:
  Add<UICommonButton> _btn_close, _btn00;
  UITabs _tabs;
};
