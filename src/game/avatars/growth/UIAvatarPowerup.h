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
  UIAvatarPowerup();

  std::function<void()> OnGrown;  // the plan is paid, and must not be paid again: the window has to go

  void UpdateTop2Powerup(int avatar_no);  // slides in with nothing planned, under its own title
  Task<> UpdatePowerup2Top();             // ends when it has slid out

  void OnAwake() override;

 private:
  Task<> OnOK(Ref<UIAvatarPowerupTab> tab);

  Add<UIAvatarTopMainWindowPlus> _main_window;
  Add<UIAvatarPowerupTab> _wnd_status, _wnd_qel;
  Add<UICommonButton> _buttonStatus, _buttonQel;
  Get<Label> _name, _level;
  Get<Slider> _exp;
  UITabs tabs_;
};
