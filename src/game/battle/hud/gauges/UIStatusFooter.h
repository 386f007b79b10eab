#pragma once
#include "game/battle/hud/Showing.h"
#include "game/battle/hud/gauges/TrailingBar.h"
#include "ui/UIComponentBase.h"

namespace btl {

// HP and aura of the operated fighter, and what of the aura the skill that is looked up would take.
class UIStatusFooter : public UIComponentBase {
 public:
  UIStatusFooter();
  void OnAwake() override { tw->InitFromObject(object()); }
  void OnUpdate() override;

 private:
  Get<Slider> hpSlider, auraSlider, costSlider;
  Get<Sprite> whiteSprite;
  Get<Label> hpLabel, auraLabel;
  Get<SceneObject> support_hp, support_aura;
  Add<UITweenManager> tw;
  std::int64_t avatarID = 0;
};

}  // namespace btl
