#pragma once
#include "app/bs.h"

// The first root: creates the managers and ticks them every frame. The first one made stays for the whole
// run; those that come with later scenes remove themselves.
class bsRoot : public Component, bs {
 public:
  void wake() override;
  void start() override;
  void update() override;
};
