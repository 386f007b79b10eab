#pragma once
#include "engine/scene/SceneObject.h"

namespace btl {

// Keeps its object over something on the stage. When that is gone it stays where it is.
class TraceTarget : public Component {
 public:
  enum CameraType { Normal, GUI };  // where the follower stands

  void SetTrace(Ref<SceneObject> target, Vec3 offset, CameraType type);
  void update() override;

 private:
  Ref<SceneObject> target_;
  Vec3 offset_;
  CameraType type_ = Normal;
};

// Keeps an effect of the front camera over something of the HUD, and ends it with that.
class TraceGUIObject : public Component {
 public:
  void SetTraceTarget(Ref<SceneObject> target) { tracePos_ = target; }
  void update() override;

 private:
  Ref<SceneObject> tracePos_;
};

// Where something has to stand to be seen at the same place.
Vec3 stageToGUI(Vec3 place);
Vec3 guiToFront(Vec3 place);

}  // namespace btl
