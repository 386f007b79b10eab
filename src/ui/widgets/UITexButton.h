#pragma once
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Picture.h"
#include "ui/UIBase.h"

// A button that is a picture, such as a banner.
class UITexButton : public UIBase {
 public:
  using Inert = UITexButton;

  Add<UIButtonEx> btn{this, ""};
  Get<Picture> bg{this, "Background"};
  std::function<void()> OnTap;

  void OnAwake() override {
    btn->click.subscribe(this, [this] {
      if (const auto tap = OnTap) tap();
    });
  }
};
