/*
 * Keeps a scene's content switched off for its first frames, while unused resources are released
 * and the scene is prepared, and gives the scene a fade manager that goes with it.
 */
#include "game/root/bsSceneFacade.h"

#include "app/bs.h"
#include "app/scene/bsSceneManager.h"
#include "assets/sound/gsSound.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"
#include "ui/view/bsFadeManager.h"

namespace {

// What a scene needs before its content runs.
void load(bsScene::ID scene) {
  // The battle's content is still off here, so this stops the earlier music and not what the
  // battle starts itself.
  if (scene == bsScene::BATTLE) gsSound::StopBGM(0);
}

}  // namespace

void bsSceneFacade::wake() {
  m_exe = World::get().find(std::string("/") + bs::exe);
  m_exe->setActive(false);
}

void bsSceneFacade::start() {
  bsFadeManager::CreateInstance();
  bsFadeManager::Instance()->Create();
  run(Routine());
}

Task<> bsSceneFacade::Routine() {
  Resources::get().releaseUnused();
  co_await nextFrame();
  load(bsSceneManager::Instance()->Current);
  co_await nextFrame();
  m_exe->setActive(true);
}

void bsSceneFacade::disabled() {
  m_exe->setActive(false);
  // start() creates the manager, so there is none if the scene goes before that.
  if (!bsFadeManager::Instance()) return;
  bsFadeManager::Instance()->Destroy();
  bsFadeManager::DestroyInstance();
}

PART(bsSceneFacade);
