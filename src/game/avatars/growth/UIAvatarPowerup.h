#pragma once
#include "game/avatars/status/UIAvatarTopMainWindowPlus.h"
#include "ui/list/UITabs.h"

class Label;
class Slider;
class UIAvatarPowerupTab;

// The window in which an avatar's points are spent (ui_avatar_powerup). Its object must be shown first.
//
//   powerup->OnGrown = [this] { run(rejoiceAndClose()); };
//   powerup->UpdateTop2Powerup(avatar_no);
//   co_await powerup->UpdatePowerup2Top();
class UIAvatarPowerup : public UIBase {
 public:
  std::function<void()> OnGrown;  // the window takes no more taps then

  void UpdateTop2Powerup(int avatar_no);  // slides in with nothing planned, under its own title
  Task<> UpdatePowerup2Top();             // ends when it has slid out

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  Task<> OnOK(Ref<UIAvatarPowerupTab> tab);
  void setLive(bool isLive);

  Ref<UIAvatarTopMainWindowPlus> _main_window;
  Ref<UIAvatarPowerupTab> _wnd_status, _wnd_qel;
  Ref<UICommonButton> _buttonStatus, _buttonQel;
  Ref<Label> _name, _level;
  Ref<Slider> _exp;
  UITabs tabs_;
};
