#pragma once
#include "engine/scene/Component.h"

namespace btl {

class BattleCharacter;

// The gauge and the signs over a fighter. It shows nothing yet.
class UIAvatarGauge : public Component {
 public:
  void Init(Ref<BattleCharacter>) {}
  void UpdatePosition() {}
  void NewProgressTurn(int /*triggerTurn*/) {}
  void OnUpdateTurn() {}
  void SetDangerHPAnim(bool) {}  // this and the next are called in every frame
  void ShowThreatMark(bool) {}
  void BlinkThreatMark(bool) {}
  void SetOperate(bool) {}
  void SetTargetCursolVisible(bool /*visible*/, bool /*selectedTarget*/) {}
  void SetYouIconVisible(bool) {}
};

}  // namespace btl
