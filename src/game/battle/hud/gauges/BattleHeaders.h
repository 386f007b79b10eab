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
  UITurn();
  void OnUpdate() override;
  void ShowTurns(std::optional<int> turns);  // nothing: there is no limit

 private:
  Get<Label> turnLabel1_100, turnLabel1_010, turnLabel1_001;  // for one or three digits
  Get<Label> turnLabel2_010, turnLabel2_001;                  // for two
  Get<Sprite> sprite;
  Get<SceneObject> turn_infinity;
};

// A mission's place and wave.
class UISingleHeader : public UIComponentBase {
 public:
  UISingleHeader();
  void OnStart() override { Reflesh(); }
  void Reflesh();

 private:
  Get<Label> area, wave_1, wave_2, wave_3, last;
};

// The two players of a match in the arena.
class UIPvPHeader : public Component {
 public:
  void Init2();
};

// A guild's name, leader and strength. A tap opens its roster.
class UIGuildHeader : public UIComponentBase {
 public:
  UIGuildHeader();
  void Init(ETeamID team);
  void OnUpdate() override;

 private:
  ETeamID teamID{};
  Get<Slider> sliderHP;
  Get<Sprite> lost;
  Get<Label> valueLabel, nameLabel;
  Get<Picture> faceTex;
  Add<UICommonButton> btnEx;
};

}  // namespace btl
