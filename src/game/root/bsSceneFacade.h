#pragma once
#include "engine/scene/SceneObject.h"

// Stands in every scene: runs the scene's loader, and only then switches on what runs in the scene.
class bsSceneFacade : public Component {
 public:
  void wake() override;
  void start() override;
  void disabled() override;

 private:
  Task<> Routine();
  Ref<SceneObject> m_exe;
};
