#pragma once
#include "engine/motion/TweenGroups.h"

// Lets developers play the tween groups of an object, and of all below it, with a row of buttons on the
// screen.
class TweenTweaker : public Component {
 public:
  void wake() override;
  void destroyed() override { row_->destroy(); }

 private:
  void onClick(const std::string& button, std::function<void()> action);
  void showChoice();

  Ref<TweenGroups> tweens_;
  Ref<SceneObject> row_;
  int direction_ = 0, reset_ = 1;
};
