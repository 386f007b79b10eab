#include "app/bs.h"

#include "app/bsAppPlugins.h"
#include "app/bsApplication.h"
#include "app/bsCoroutine.h"
#include "app/bsSceneManager.h"
#include "app/bsUrlScheme.h"
#include "app/root/gs.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"

namespace {

constexpr int frameRate = 30;

template <class... All>
void create() {
  (All::CreateInstance(), ...);
}

}  // namespace

void bs::wake() {
  Engine::get().setFrameRate(frameRate);
  if (Instance) return object()->destroy();
  Instance = this;
  object()->surviveSceneChange();

  create<bsSceneManager, bsCoroutine, bsAppPlugins>();
  bsSceneManager::Instance()->Create();
  object()->add<gs>();

  App = object()->get<bsApplication>();
  UrlScheme = object()->get<bsUrlScheme>();
  isInitialized = true;
}

void bs::start() {}

void bs::update() { bsSceneManager::Instance()->Update(); }
