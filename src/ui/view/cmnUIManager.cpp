/*
 * Each call searches the scene again, the camera below the root.
 */
#include "ui/view/cmnUIManager.h"

#include "app/bs.h"
#include "engine/scene/World.h"

Ref<SceneObject> cmnUIManager::Gui2d() { return World::get().find(std::string("/") + bs::gui2D); }
Ref<SceneObject> cmnUIManager::Cam2d() { return Gui2d()->find(bs::cam2D); }
