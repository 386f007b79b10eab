#pragma once
#include "engine/base/Manager.h"
#include "engine/motion/Motion.h"

// Fits what depends on the places and sizes of others, once all has moved: only what asked for it.
class Layout : public Manager<Layout> {
 public:
  MotionList fitting;

  void apply() { fitting.run(); }  // once a frame
};
