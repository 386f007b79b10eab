#pragma once
#include "game/avatars/status/UIAvatarTopMainWindowPlus.h"
#include "ui/list/UITabs.h"

class Label;
class Slider;
struct UIAvatarTopQel;
struct UIAvatarTopStatus;

// A smaller window for the avatar that the current screen works on: what it is worth, and its Qel levels. It
// stands on UI/avatar_top_window.
//
//   window->FadeIn();
//   window->UpdateChangedSlot();  // when it is another one
//   co_await window->FadeOut();
class UIAvatarTopMainWindow : public UIAvatarTopMainWindowPlus {
 public:
  UIAvatarTopMainWindow();

  void FadeIn();  // on the first tab
  void UpdateChangedSlot();

  void OnAwake() override;

 private:
  void UpdateInfo();

  Add<UIAvatarTopStatus> _wnd_status;
  Add<UIAvatarTopQel> _wnd_qel;
  Add<UICommonButton> _buttonStatus, _buttonQel;
  Get<Label> _labelLV, _labelBP, _name;
  Get<Slider> _sliderEXP;
  UITabs tabs_;
};
