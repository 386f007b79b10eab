#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// The line at the foot of a screen whose text changes with what is done there (UI/parts/page_guide).
//
//   Bind::add("page_guide", &Self::_page_guide)
class UIAvatarTopPageGuide : public UIBase {
 public:
  using Inert = UIAvatarTopPageGuide;

  void SetLabel(const std::string& text) { _text->setText(text); }

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("page_guide_bg/Panel/Label", &UIAvatarTopPageGuide::_text)};
    return all;
  }

 private:
  Ref<Label> _text;
};
