#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/UIBase.h"

// The home screen's ticker: of the server's messages, the most urgent one that holds now.
class UIGuide : public UIBase {
 public:
  using Inert = UIGuide;
  UIGuide();

  void UpdateGuideList();  // begins anew, with the messages as they are now

 private:
  Task<> scroll();

  Get<Panel> window_;
  Get<Label> label_;
  Running scrolling_;
};
