#pragma once
#include "engine/ui/Label.h"
#include "ui/list/UIPager.h"

// The tab of the player's status that shows the play record, as it is held when the tab is first shown.
class UIPlayerStatusPlayData : public UIBase {
 public:
  UIPlayerStatusPlayData();
  void OnAwake() override;

 private:
  Add<UIPager> pager_;
  Get<SceneObject> marks_;
  Add<UICommonButton> arrow_l_, arrow_r_;
  Get<Label> playDay_;
};
