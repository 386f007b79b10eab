#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

// The line at the foot of a screen whose text changes with what is done there (UI/parts/page_guide).
//
//   Add<UIAvatarTopPageGuide> _page_guide{this, "page_guide"};
class UIAvatarTopPageGuide : public UIBase {
 public:
  using Inert = UIAvatarTopPageGuide;

  void SetLabel(const std::string& text) { _text->setText(text); }

 private:
  Get<Label> _text{this, "page_guide_bg/Panel/Label"};
};
