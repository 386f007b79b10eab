#pragma once
#include "ui/UIBase.h"
#include "ui/widgets/UITweenManager.h"

// A window that slides in and out beside an avatar (UI/avatar_window). While it is out, its object is hidden.
//
//   Add<UIAvatarTopMainWindowPlus> _main_window{this, "main_window"};
//
//   co_await _main_window->FadeOut();
class UIAvatarTopMainWindowPlus : public UIBase {
 public:
  bool IsVisible() const { return is_disp; }
  void ReverseIn();
  Task<> FadeOut();  // ends when it has gone, or is called back

 private:
  void play(int group, std::function<void()> done = {});

  bool is_disp = false;
};
