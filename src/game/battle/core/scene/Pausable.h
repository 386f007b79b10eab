#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

class Puppet;

namespace btl {

// While `pausing` is on, the puppets below an object stand still, and so does every fighter as soon as it is
// idle. The game's time goes on.
class Pausable : public Component {
 public:
  bool pausing = false;
  Ref<SceneObject> pauseGameObject;
  std::vector<Ref<SceneObject>> ignoreGameObjects;

  void Pause();
  void Resume();  // only those that it has stopped

  void update() override;

 private:
  void PauseCharacter();
  void freeze(Ref<Puppet> puppet);

  bool prevPausing = false;
  std::vector<Ref<Puppet>> pausingList;
};

}  // namespace btl
