#pragma once
#include "engine/base/DateTime.h"
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/UITweenManager.h"

// The header's two buttons for the guild battle: one for when it can begin, one with a clock for before. They
// are always hidden, since it starts from the guild's home.
class UIHeaderGvG : public UIBase {
 public:
  using Inert = UIHeaderGvG;
  UIHeaderGvG();

  static TimeSpan NextTime();  // until the next guild battle; below zero when it has begun

  void SetActiveGvGButton(bool active);
  void SetEnableGvGButton(bool enable);
  void AppearEffect(int group) { tm_->playOnce(group); }

  void OnAwake() override;

 private:
  Add<UICommonButton> btnGvG_, btnGvG_off_;
  Add<UITweenManager> tm_;
};
