#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/ui/Effect.h"

// Puts the particles in and below its object in front of the widgets around them.
class UIAvatarEffect : public Component {
 public:
  int renderQueue = 3060;

  void start() override {
    for (const auto& effect : object()->getAllInChildren<Effect>(false)) effect->setQueue(renderQueue);
  }
};
