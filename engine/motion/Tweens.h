#pragma once
#include "engine/base/Manager.h"
#include "engine/motion/Motion.h"

// Advances what moves, then tells the groups that have ended.
class Tweens : public Manager<Tweens> {
 public:
  MotionList moving, groups;

  void step() {  // once a frame
    moving.run();
    groups.run();
  }
};
