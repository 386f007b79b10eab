#include "ui/view/cmnUIManager.h"

#include "app/bs.h"
#include "engine/scene/World.h"
#include "engine/ui/Camera.h"

namespace {

// How many want the camera's screen left alone.
struct TouchLocks : Component {
  int count = 0;
  void change(int by) {
    count += by;
    object()->get<Camera>()->touchable = count == 0;
  }
};

}  // namespace

Ref<SceneObject> cmnUIManager::Gui2d() { return World::get().find(std::string("/") + bs::gui2D); }
Ref<SceneObject> cmnUIManager::Cam2d() { return Gui2d()->find(bs::cam2D); }

Token cmnUIManager::Set2dCamDisable() {
  const auto camera = Cam2d();
  if (!camera) return {};
  const auto locks = camera->getOrAdd<TouchLocks>();
  locks->change(1);
  return Token([locks] {
    if (locks) locks->change(-1);
  });
}
