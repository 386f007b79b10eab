#pragma once
#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// A gauge with its count and percentage, on the layout "UI/parts/gage_foot".
class UIGageFoot : public UIBase {
 public:
  using Inert = UIGageFoot;

  void Show(const std::string& count, int now, int max);  // `count` has {0} of {1}
  const Bindings& GetInitialData() const override;

 private:
  Ref<Slider> gage_;
  Ref<Label> count_, percent_;
};
