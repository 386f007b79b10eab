#include "app/ClassWide.h"
#include "app/scene/bsSceneManager.h"
#include "engine/content/Parts.h"
#include "engine/scene/Component.h"

// The start-up scene passes once through itself and then goes to the title.
class startUp : public Component {
 public:
  static inline int& sceneCount = ClassWide::ofGame(0);  // how many times it has asked for the next scene

  void start() override {
    bsSceneManager::Instance()->Request(sceneCount++ < 1 ? bsScene::START_UP : bsScene::TITLE);
  }
};

PART(startUp);
