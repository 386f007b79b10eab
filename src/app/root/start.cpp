/*
 * Registers the components by name and then asks for the first scene, so the names are known when
 * its objects are made. At the end it destroys the singletons.
 */
#include "app/root/start.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/bsScene.h"
#include "app/bsSingleton.h"
#include "app/bsUrlScheme.h"
#include "app/root/bsSceneFacade.h"
#include "app/root/gs.h"
#include "app/root/startUp.h"
#include "engine/content/Parts.h"
#include "engine/scene/World.h"

void startGame() {
  Parts& parts = Parts::get();
  parts.add<bs>("bs");
  parts.add<bsApplication>("bsApplication");
  parts.add<bsUrlScheme>("bsUrlScheme");
  parts.add<bsSceneFacade>("bsSceneFacade");
  parts.add<startUp>("startUp");
  World::get().loadScene(bsScene::ToLabel(bsScene::START_UP));
}

void endGame() { bsSingletons::destroyAll(); }
