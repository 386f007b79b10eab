#pragma once
#include "ui/UIComponentBase.h"

class Label;
class UICommonButton;

namespace btl {

// The countdown to the start of a guild battle or a match. Only a guild battle can still be left.
class UIWaiting : public UIComponentBase {
 public:
  UIWaiting();
  void SetUntilTime(float untilSec);

  void OnAwake() override;

 private:
  Get<Label> label;
  Add<UICommonButton> leave_;
};

}  // namespace btl
