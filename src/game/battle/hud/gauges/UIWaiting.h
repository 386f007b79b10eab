#pragma once
#include "ui/UIComponentBase.h"

class Label;
class UICommonButton;

namespace btl {

// The countdown to the start of a guild battle or a match. Only a guild battle can still be left.
class UIWaiting : public UIComponentBase {
 public:
  void SetUntilTime(float untilSec);

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  Ref<Label> label;
  Ref<UICommonButton> leave_;
};

}  // namespace btl
