/*
 * Builds the ground that the scenes stand on. Waking creates the managers, gives the network its
 * dialogs, adds gs and at last raises isInitialized, for which gs::FinalSetup waits. The effect
 * manager follows in start, and update then passes each frame on to five of the managers.
 */
#include "game/root/bsRoot.h"

#include "app/bsApplication.h"
#include "app/device/bsAppPlugins.h"
#include "app/device/bsUrlScheme.h"
#include "app/input/bsInputTouch.h"
#include "app/scene/bsSceneManager.h"
#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/bsButtonSE.h"
#include "engine/content/Parts.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"
#include "game/root/CreateInstances.h"
#include "game/root/gs.h"
#include "game/root/netDialogs.h"
#include "net/bsNetworkManager.h"
#include "ui/widgets/bsEffectUiManager.h"

namespace {

constexpr int frameRate = 30;

}  // namespace

void bsRoot::wake() {
  Engine::get().setFrameRate(frameRate);
  // A later scene's root leaves here, before it could create the managers a second time or take
  // over Instance.
  if (Instance) return object()->destroy();
  Instance = this;
  object()->surviveSceneChange();
  StartUpTime = Clock::get().localTime();

  // All these instances exist before the first Create() below runs, so the set-up of one can
  // already reach another.
  createInstances<bsSceneManager, bsAssetBundle, bsInputTouch, bsAudioManager, bsNetworkManager, bsAppPlugins,
                  bsButtonSE>();
  bsSceneManager::Instance()->Create();
  bsAudioManager::Instance()->Create();
  bsNetworkManager::Instance()->screen = std::make_unique<netDialogs>();
  bsNetworkManager::Instance()->Create();
  bsButtonSE::Instance()->Create();
  object()->add<gs>();

  App = object()->get<bsApplication>();
  // Bundles loaded for one scene are unloaded at the change to the next.
  if (App)
    App->evSceneChange.subscribe(this,
                                 [](bsScene::ID) { gdResource::UnloadAssetBundles(gdResource::SCENE); });
  UrlScheme = object()->get<bsUrlScheme>();
  isInitialized = true;
}

void bsRoot::start() {
  bsEffectUiManager::CreateInstance();
  bsEffectUiManager::Instance()->Create();
}

void bsRoot::update() {
  bsSceneManager::Instance()->Update();
  bsAssetBundle::Instance()->Update();
  bsInputTouch::Instance()->Update();
  bsAudioManager::Instance()->Update();
  bsNetworkManager::Instance()->Update();
}

PART(bsRoot);
