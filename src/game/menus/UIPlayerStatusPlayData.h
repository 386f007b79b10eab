#pragma once
#include "engine/ui/Label.h"
#include "ui/list/UIPager.h"

// The tab of the player's status that shows the play record, as it is held when the tab is first shown.
class UIPlayerStatusPlayData : public UIBase {
 public:
  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  Ref<UIPager> pager_;
  Ref<SceneObject> marks_;
  Ref<UICommonButton> arrow_l_, arrow_r_;
  Ref<Label> playDay_;
};
