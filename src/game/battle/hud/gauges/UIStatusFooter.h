#pragma once
#include "game/battle/hud/Showing.h"
#include "game/battle/hud/gauges/TrailingBar.h"
#include "ui/UIComponentBase.h"

namespace btl {

// HP and aura of the operated fighter, and what of the aura the skill that is looked up would take.
class UIStatusFooter : public UIComponentBase {
 public:
  const Bindings& GetInitialData() const override;
  void OnAwake() override { tw->InitFromObject(object()); }
  void OnUpdate() override;

 private:
  Ref<Slider> hpSlider, auraSlider, costSlider;
  Ref<Sprite> whiteSprite;
  Ref<Label> hpLabel, auraLabel;
  Ref<SceneObject> support_hp, support_aura;
  Ref<UITweenManager> tw;
  std::int64_t avatarID = 0;
};

}  // namespace btl
