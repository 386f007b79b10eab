/*
 * Makes one object follow another, also between cameras. Each `update` reads the target's world
 * position anew and converts it if the two are seen by different cameras.
 */
#include "game/battle/stage/effects/TraceTarget.h"

#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"

namespace btl {

Vec3 stageToGUI(Vec3 place) {
  return InGame::Variables->spriteAnimCamera->toOtherCamera(place.xy(), *InGame::Variables->guiCamera);
}

Vec3 guiToFront(Vec3 place) {
  return InGame::Variables->guiCamera->toOtherCamera(place, *InGame::Variables->camera_ssp_front);
}

void TraceTarget::SetTrace(Ref<SceneObject> target, Vec3 offset, CameraType type) {
  target_ = target;
  offset_ = offset;
  type_ = type;
  // Places the object at once, not only at the next update.
  update();
}

void TraceTarget::update() {
  if (!target_) return;
  const Vec3 place = target_->worldPosition() + offset_;
  // For the GUI the depth is the offset's z alone, whatever the target's depth.
  object()->setWorldPosition(type_ == GUI ? Vec3{stageToGUI(place).xy(), offset_.z} : place);
}

void TraceGUIObject::update() {
  if (!tracePos_) return object()->destroy();
  object()->setWorldPosition(guiToFront(tracePos_->worldPosition()));
}

}  // namespace btl
