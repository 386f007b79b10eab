/*
 * Carries out a requested scene change in Update: switches off the old scene's object, tells the
 * application, then loads the new scene by its label.
 */
#include "app/scene/bsSceneManager.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/scene/World.h"

void bsSceneManager::Create() { Current = bsScene::FromLabel(World::get().sceneName()); }

void bsSceneManager::Update() {
  if (Next == bsScene::NULL_) return;
  World::get().find(std::string("/") + bs::scn)->setActive(false);
  if (bs::App) bs::App->OnSceneChagne(Next);
  // From HOME with BATTLE asked for, this leaves Prev at HOME, Current at BATTLE and Next at
  // NULL_.
  Prev = std::exchange(Current, std::exchange(Next, bsScene::NULL_));
  World::get().loadScene(bsScene::ToLabel(Current));
}
