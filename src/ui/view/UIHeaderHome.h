#pragma once
#include "ui/view/UIHeader.h"

// The header of the home screen: who plays.
class UIHeaderHome : public UIHeader {
 public:
  UIHeaderHome() : UIHeader(0, 1) {}
};
