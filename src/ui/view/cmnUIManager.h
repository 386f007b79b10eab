#pragma once
#include "engine/scene/SceneObject.h"

// The fixed places of the 2D interface; nothing in a scene without them.
namespace cmnUIManager {

Ref<SceneObject> Gui2d();  // the root, with a Gui2d that knows the screen's size
Ref<SceneObject> Cam2d();  // its camera, under which screens stand

}  // namespace cmnUIManager
