#pragma once
#include "engine/ui/Effect.h"

// Stands on a short particle effect, such as that of a touch: takes it away when it has ended, and keeps it
// going while the game is frozen.
class bsEffectTouchEffect : public Component {
 public:
  void SetLayer(int layer) { object()->setLayerOfTree(layer); }
  void SetRenderQueue(int queue);  // of all widgets on it and below it

  void wake() override { effects_ = object()->getAllInChildren<Effect>(); }
  void update() override;

 private:
  std::vector<Ref<Effect>> effects_;
};
