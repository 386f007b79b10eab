#pragma once
#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// A gauge with its count and percentage, on the layout "UI/parts/gage_foot".
class UIGageFoot : public UIBase {
 public:
  using Inert = UIGageFoot;
  UIGageFoot();

  void Show(const std::string& count, int now, int max);  // `count` has {0} of {1}

 private:
  Get<Slider> gage_;
  Get<Label> count_, percent_;
};
