#pragma once
#include "engine/ui/Panel.h"
#include "ui/UIBase.h"

// Takes all touches meant for the part of the screen that lies below its depth, at first just below a
// tutorial's window. Dialogs can still be touched.
class UITutorialInvalidTap : public UIBase {
 public:
  void SetInvalidTap(bool active) { cover_->object()->setActive(active); }
  void SetDepth(int depth) { cover_->setDepth(depth); }

  void OnAwake() override;

 private:
  Ref<Panel> cover_;
};
