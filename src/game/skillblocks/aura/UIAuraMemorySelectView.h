#pragma once
#include "ui/view/UIView.h"

// The three aura memories of an avatar, and which of them he takes into battle.
class UIAuraMemorySelectView : public UIView {
 public:
  int avatar_no = 0;
  int am_no = 1;  // that is looked at

  void OnAwake() override;
  void OnStart() override;
};
