#pragma once
#include "ui/widgets/UICommonButton.h"

// A button with a mark that is on or off: the sort buttons show by it that a filter is on.
class UICommonButton_CheckMark : public UICommonButton {
 public:
  using Inert = UICommonButton_CheckMark;

  void CheckMark(bool on) {
    object()->find("check_on")->setActive(on);
    object()->find("check_off")->setActive(!on);
  }
};
