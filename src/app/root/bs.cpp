/*
 * Sets up the game's managers once, in wake(), and drives five of them from update() in a fixed
 * order. The object survives scene changes, so the managers go on being updated from scene to
 * scene.
 */
#include "app/bs.h"

#include "app/bsAppPlugins.h"
#include "app/bsApplication.h"
#include "app/bsCoroutine.h"
#include "app/bsInputTouch.h"
#include "app/bsSceneManager.h"
#include "app/bsUrlScheme.h"
#include "app/root/gs.h"
#include "app/root/netDialogs.h"
#include "assets/bsAssetBundle.h"
#include "assets/bsAudioManager.h"
#include "assets/bsButtonSE.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"
#include "net/bsNetworkManager.h"
#include "ui/bsEffectUiManager.h"

namespace {

constexpr int frameRate = 30;

template <class... All>
void create() {
  (All::CreateInstance(), ...);
}

}  // namespace

void bs::wake() {
  Engine::get().setFrameRate(frameRate);
  // A scene that brings another bs loses that object here, before anything is created twice.
  if (Instance) return object()->destroy();
  Instance = this;
  object()->surviveSceneChange();
  StartUpTime = Clock::get().localTime();

  // All these instances exist before the first Create() runs, so a Create() can already reach the
  // other managers.
  create<bsSceneManager, bsAssetBundle, bsInputTouch, bsAudioManager, bsNetworkManager, bsCoroutine,
         bsAppPlugins, bsButtonSE>();
  bsSceneManager::Instance()->Create();
  bsNetworkManager::Instance()->screen = std::make_unique<netDialogs>();
  bsNetworkManager::Instance()->Create();
  bsButtonSE::Instance()->Create();
  object()->add<gs>();

  App = object()->get<bsApplication>();
  UrlScheme = object()->get<bsUrlScheme>();
  // Comes last because gs::FinalSetup() waits for it.
  isInitialized = true;
}

void bs::start() {
  bsEffectUiManager::CreateInstance();
  bsEffectUiManager::Instance()->Create();
}

void bs::update() {
  bsSceneManager::Instance()->Update();
  bsAssetBundle::Instance()->Update();
  bsInputTouch::Instance()->Update();
  bsAudioManager::Instance()->Update();
  bsNetworkManager::Instance()->Update();
}
