#pragma once
#include "ui/UIComponentBase.h"

class Label;
class Slider;
class Sprite;
class UITweenManager;

namespace btl {

class BattleCharacter;

// What floats over a fighter: its HP, how near its command is, and what has come over it.
class UIAvatarGauge : public UIComponentBase {
 public:
  UIAvatarGauge();
  void Init(Ref<BattleCharacter> character);
  void UpdatePosition();
  // The attribute's icon fills until that turn, from when it was first named.
  void NewProgressTurn(int triggerTurn);
  void RestartProgress();
  void OnUpdateTurn();
  void SetDangerHPAnim(bool on);  // this and the next are called in every frame
  void ShowThreatMark(bool on);
  void BlinkThreatMark(bool on) { isBlinking_ = on && isThreat; }
  void SetOperate(bool on) { isOperated_ = on; }
  void SetTargetCursolVisible(bool visible, bool selectedTarget);  // coloured by its side once it is chosen
  void SetYouIconVisible(bool visible);

  void OnUpdate() override;
  void enabled() override { OnUpdate(); }  // while it was hidden it has seen nothing

 private:
  Ref<BattleCharacter> chara;
  Get<Slider> hpSlider;
  Get<Sprite> whiteSprite, badSprite, transitionSprite, classSprite0, classSprite1, upSprite, downSprite,
      targetable;
  Get<Label> badLabel, transitionLabel;
  Get<SceneObject> foreground, youIcon, support;
  Add<UITweenManager> tw;
  float startTurn = 0, endTurn = 0;
  bool isThreat = false, isBlinking_ = false, isOperated_ = false;
};

}  // namespace btl
