#pragma once
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Picture.h"
#include "ui/UIBase.h"

// A button that is a picture, such as a banner.
class UITexButton : public UIBase {
 public:
  using Inert = UITexButton;

  Ref<UIButtonEx> btn;
  Ref<Picture> bg;
  std::function<void()> OnTap;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::add("", &UITexButton::btn), Bind::get("Background", &UITexButton::bg)};
    return all;
  }
  void OnAwake() override {
    btn->click.subscribe(this, [this] {
      if (const auto tap = OnTap) tap();
    });
  }
};
