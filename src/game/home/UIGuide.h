#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/UIBase.h"

// The home screen's ticker: of the server's messages, the most urgent one that holds now.
class UIGuide : public UIBase {
 public:
  using Inert = UIGuide;

  void UpdateGuideList();  // begins anew, with the messages as they are now

  const Bindings& GetInitialData() const override;

 private:
  Task<> scroll();

  Ref<Panel> window_;
  Ref<Label> label_;
  Running scrolling_;
};
