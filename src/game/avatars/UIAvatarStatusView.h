#pragma once

struct gdAvatar;

// All about one avatar. Whoever opens the view says first which one; it has no pages to show it on yet.
//
//   UIAvatarStatusView::SetMyAvatar(avatar, true);
//   Holder()->ChangeView(View::UIAvatarStatusView);
struct UIAvatarStatusView {
  static void SetMyAvatar(const gdAvatar&, bool /*isMissionMode*/) {}
};
