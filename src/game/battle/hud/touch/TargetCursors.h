#pragma once
#include "game/battle/hud/Showing.h"
#include "gvg/Exchange.h"
#include "ui/UIComponentBase.h"

namespace btl {

// The arrow over the foe whom the next command is aimed at.
class UICharaSelectTarget : public UIComponentBase {
 public:
  void PlaySelectAnim(Ref<BattleCharacter> target);

  void OnAwake() override;
  void OnUpdate() override;

 private:
  Ref<UITweenManager> tw;
  Ref<BattleCharacter> target_;
};

// The sight on a fighter whom a command will reach. It pulses faintly on one whom chance may choose.
class UILockonCursol : public UIComponentBase {
 public:
  void PlaySelectedAnim(const SSelectedAvatar& target);     // it stays
  void PlayFirstSelectAnim(const SSelectedAvatar& target);  // it closes in, fades, and is gone
  void Hide() { object()->setActive(false); }

  void OnAwake() override;
  void OnUpdate() override;

 private:
  void SetTargetCharacter(const SSelectedAvatar& target);
  Task<> fadeOut();

  Ref<UITweenManager> tw;
  std::vector<Ref<Sprite>> sprites;
  Ref<BattleCharacter> target_;
  bool isHalfTransparent = false;
  float left_ = 1;  // of its alpha
};

}  // namespace btl
