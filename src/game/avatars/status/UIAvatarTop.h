#pragma once
#include "game/avatars/status/UIAvatarStatus.h"
#include "game/avatars/status/UIAvatarTopMainWindowPlus.h"

// The line at the foot of a screen whose text changes with what is done there (UI/parts/page_guide).
class UIAvatarTopPageGuide : public UIBase {
 public:
  using Inert = UIAvatarTopPageGuide;
  UIAvatarTopPageGuide();

  void SetLabel(const std::string& text) { _text->setText(text); }

 private:
  Get<Label> _text;
};

// The sliding status window and the guide line of a screen that works on one avatar (ui_avatar_top).
//
//   struct UIPartyAvatarSelect : UIAvatarTop {};
//
//   top->Enter(gdTable::GetString(Text::VIEWCOMMENT_PartyAvatarSelect));
//   top->UpdateInfo(&avatar, true);
//   co_await top->FadeOut();
class UIAvatarTop : public UIBase {
 public:
  UIAvatarTop();
  void UpdateInfo(const gdAvatar* avatar, bool isMission) { _status->UpdateInfo(avatar, isMission); }
  void SetGuide(const std::string& text) { _page_guide->SetLabel(text); }

  void Enter(const std::string& guide);  // the window slides in
  Task<> FadeOut() { return _main_window->FadeOut(); }

  // As the avatar home enters it: at first, and from its other windows.
  void FadeIn();
  void ReverseIn();

 protected:
  Add<UIAvatarStatus> _status;
  Add<UIAvatarTopMainWindowPlus> _main_window;
  Add<UIAvatarTopPageGuide> _page_guide;
};
