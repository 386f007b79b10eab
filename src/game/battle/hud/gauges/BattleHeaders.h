#pragma once
#include "game/battle/core/facade/ICmd.h"
#include "game/battle/hud/Showing.h"
#include "game/battle/hud/gauges/TrailingBar.h"
#include "ui/widgets/UICommonButton.h"

// What stands along the upper edge of a battle.
namespace btl {

// The turns that are left, and the time that is left of this one.
class UITurn : public UIComponentBase {
 public:
  const Bindings& GetInitialData() const override;
  void OnUpdate() override;
  void ShowTurns(std::optional<int> turns);  // nothing: there is no limit

 private:
  Ref<Label> turnLabel1_100, turnLabel1_010, turnLabel1_001;  // for one or three digits
  Ref<Label> turnLabel2_010, turnLabel2_001;                  // for two
  Ref<Sprite> sprite;
  Ref<SceneObject> turn_infinity;
};

// A mission's place and wave.
class UISingleHeader : public UIComponentBase {
 public:
  const Bindings& GetInitialData() const override;
  void OnStart() override { Reflesh(); }
  void Reflesh();

 private:
  Ref<Label> area, wave_1, wave_2, wave_3, last;
};

// The two players of a match in the arena.
class UIPvPHeader : public Component {
 public:
  void Init2();
};

// A guild's name, leader and strength. A tap opens its roster.
class UIGuildHeader : public UIComponentBase {
 public:
  const Bindings& GetInitialData() const override;
  void Init(ETeamID team);
  void OnUpdate() override;

 private:
  ETeamID teamID{};
  Ref<Slider> sliderHP;
  Ref<Sprite> lost;
  Ref<Label> valueLabel, nameLabel;
  Ref<Picture> faceTex;
  Ref<UICommonButton> btnEx;
};

}  // namespace btl
