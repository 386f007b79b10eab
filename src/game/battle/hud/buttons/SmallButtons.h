#pragma once
#include "game/battle/hud/Showing.h"
#include "ui/widgets/UICommonButton.h"

// The buttons that give no command.
namespace btl {

class SmallButton : public UIComponentBase {
 protected:
  void SetStart(std::string_view control, std::function<void()> tap);  // dark in the first tutorial

  Ref<UICommonButton> button;
};

// Has the computer play for the player's side. The choice outlasts the battle.
class ButtonAuto : public SmallButton {
 public:
  void ApplyAutoMode();  // tells the battle of `BattleData::IsAutoMode`, and shows it

 private:
  void OnAwake() override;
  void SetOnfOff(bool on);

  Ref<UITweenManager> tw;
};

// Normal, fast, slow, and normal again.
class ButtonSpeed : public SmallButton {
  void OnAwake() override;
  void OnUpdate() override;
};

// Opens the option menu. So does the back key, from `Init2` on.
class ButtonMenu : public SmallButton {
 public:
  void Init2();

 private:
  void OnAwake() override;
  void OnUpdate() override;

  Token backKey_;
};

class ButtonSimpleChat : public SmallButton {
  void OnAwake() override;
  void OnUpdate() override;
};

}  // namespace btl
