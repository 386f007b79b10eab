#pragma once
#include "app/bsSingleton.h"
#include "app/scene/bsScene.h"

// Changes scenes by id, on the root's next tick after the request.
class bsSceneManager : public bsSingleton<bsSceneManager> {
 public:
  bsScene::ID Current = bsScene::NULL_;  // up, or being loaded
  bsScene::ID Next = bsScene::NULL_;     // asked for; NULL_ when none is
  bsScene::ID Prev = bsScene::NULL_;

  void Create();
  void Request(bsScene::ID next) { Next = next; }
  void Update();
};
