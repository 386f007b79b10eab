// From the scene's start to the first turn.
#include "game/battle/core/scene/InGame.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "assets/sound/bsAudioManager.h"
#include "engine/content/Parts.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/scene/BattleDelegates.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/BattleVoiceManager.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/gauges/UIWaiting.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleCutin.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/battle/stage/staging/BattleWave.h"
#include "game/developer/BattleDebug.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/ShortNames.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/bsFadeManager.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace btl {
namespace {

using EResult = CBattleProxy::EResult;

// Codes without a text of their own, such as eError_turnError and eError_initializeError, end in
// the unknown-error dialog.
int dialogOf(EResult result) {
  switch (result) {
    using enum EResult;
    case eError_connectionTimeout:
      return Dialog::BATTLE_NET_ERROR_CONNECTION_TIMEOUT;
    case eError_sendingData:
      return Dialog::BATTLE_NET_ERROR_SENDING_DATA;
    case eError_versionMismatch:
      return Dialog::BATTLE_NET_ERROR_VERSION_MISMATCH;
    case eError_periodBefore:
      return Dialog::BATTLE_NET_ERROR_PERIOD_BEFORE;
    case eError_periodAfter:
      return Dialog::BATTLE_NET_ERROR_PERIOD_AFTER;
    case eError_noContext:
      return Dialog::BATTLE_NET_ERROR_NO_CONTEXT;
    case eError_battleEnd:
      return Dialog::BATTLE_NET_ERROR_BATTLE_END;
    case eError_userDuplicate:
      return Dialog::BATTLE_NET_ERROR_USER_DUPLICATE;
    case eError_userNoData:
      return Dialog::BATTLE_NET_ERROR_USER_NO_DATA;
    case eError_PvP_MatchingNoBody:
      return Dialog::BATTLE_NET_ERROR_PVP_NO_BODY;
    default:
      return Dialog::BATTLE_NET_ERROR_UNKNOWN;
  }
}

}  // namespace

// The proxy must be set before start() runs, because start() begins the main course only when
// there is none.
void InGame::StandStill(std::unique_ptr<CBattleProxy> own) {
  proxy = std::move(own);
  InitScripts();
}

void InGame::start() {
  if (!proxy) main_ = run(InMain());
}

void InGame::update() {
  if (proxy) proxy->update();
  if (IsPlayMode() && hasHud_) UI->Update();  // a battle that fails early is paused without one
}

// The scene may be left at any moment, so nothing of this can wait for `Exit`.
void InGame::destroyed() {
  // All that is reset here outlives the component. A time scale of 0 left by a pause, for example,
  // would freeze the next scene.
  mode = GameMode::None;
  Clock::get().setTimeScale(1);
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0;
  bsAudioManager::RemoveCueSheet(bsAudioManager::SOUND_COM);
  BattleResource::Release();
  CommandLock::Init();
}

// Each stage ends normally even when the network fails, so isNetError() is asked between them.
// When the error dialog is answered, onError() either lets this course go on or cancels it and
// runs Exit() in its place.
Task<> InGame::InMain() {
  if (!co_await Init()) {
    run(onError(EResult::eError_initializeError));
    co_return;
  }
  co_await Prepare();
  if (!proxy->isNetError()) co_await Setup();
  if (!proxy->isNetError()) {
    co_await Waiting();
    // The countdown also stops on a network error. The battle begins after that only if the
    // answered dialog didn't cancel this course.
    if (proxy->isNetError()) co_await errorDialog_;
    if (!isEscape) co_await BattleStart();
    co_await Loop();
  }
  co_await errorDialog_;  // its button may choose another way out
  co_await Exit();
}

Task<bool> InGame::Init() {
  mode = GameMode::Initialize;
  Clock::get().setTimeScale(1);
  UIDialogHolder::Instance();
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0.01f;
  bsAudioManager::AddCueSheet(bsAudioManager::SOUND_COM);

  // A battle that was prepared beforehand is taken as it is. If there is none even after
  // setupMission_ForDebug(1), no proxy is created and Init() returns false.
  BattlePrepare& prepared = BattlePrepare::I();
  if (!prepared.isInitialized_ForDebug())
    if (const auto failed = prepared.setupMission_ForDebug(1)) Log::warning("no battle to begin: " + *failed);
  if (prepared.isInitialized_ForDebug()) proxy = CBattleProxyFactory::create(BattleData::BattleMode);
  // The parts are needed even without a proxy, since onError() then runs Exit(), which reads Wave.
  InitScripts();
  if (!proxy) co_return false;

  debug->Init();
  proxy->onError.subscribe(this, [this](EResult result, const std::string& detail) {
    Log::warning("the battle has failed: " + detail);
    // While one dialog is open, further errors are only logged.
    if (errorDialog_.finished()) errorDialog_ = run(onError(result));
  });
  proxy->onPrepare.subscribe(this, [this] { receiveFlag = true; });
  proxy->onEnter.subscribe(this, [this](EResult result) {
    if (result == EResult::eSuccess) Save(CBattleProxy::ESaveFlags::eAll);
    // Set on failure too, or Prepare() would wait forever. InMain() asks isNetError() afterwards.
    receiveFlag = true;
  });
  // The handlers have to stand before this call, or an answer given during it would be lost and
  // the wait below would not end.
  proxy->connect(prepared.webSocketServerURL);
  co_await until([this] { return receiveFlag; });
  co_return true;
}

void InGame::InitScripts() {
  // The lambda takes the component's type from the Ref it is given, so a new part needs only its
  // Ref in the list below.
  const auto attach = [this]<class Part>(Ref<Part>& part) { part = object()->getOrAdd<Part>(); };
  const auto attachAll = [&](auto&... parts) { (attach(parts), ...); };
  CommandLock::Init();
  Game = this;
  attachAll(Variables, Effect, CM, UI, StackManager, Delegates, CutIn, Dialog, Wave, VoiceMan, Tutorial,
            debug);
}

Task<> InGame::Prepare() {
  // onPrepare has left the flag true. It is cleared before enter(), so that an answer given within
  // the call still counts.
  receiveFlag = false;
  proxy->enter(BattlePrepare::I().GetSingleMissionID(), BattlePrepare::I().avatars);
  co_await until([this] { return receiveFlag; });
}

Task<> InGame::Setup() {
  UI->PlayLoadingIcon();
  BattleData::MissionInfo = battle()->mission();
  // 200 ms are taken off and the rest becomes seconds: 5000 ms give (5000 - 200) * 0.001 = 4.8.
  TURNSECOND = static_cast<float>(proxy->getTurnMilliSecond() - 200) * 0.001f;
  co_await Variables->LoadResource();

  BattleData::Init();
  CM->Init();
  StackManager->Init();
  // Each registration comes before its restore: first the avatars, then, when no lock is held any
  // more, the commands.
  Delegates->RegisterDelegates_for_Avatar();
  UI->Init();
  hasHud_ = true;
  battle()->restoreBattle_Avatar();
  IsEnemyAIEnabled = true;
  co_await until([] { return !CommandLock::IsLocked(); });

  Delegates->RegisterDelegates_for_Command();
  BattleData::Turn = battle()->getTurn(1);
  if (BattleData::Turn > 0) untilTurnEndSecond = TURNSECOND;  // the gauges of a resumed battle fill from here
  battle()->restoreBattle_Command();
  proxy->onSyncAction.subscribe(this, [this](int) { onSyncAction(); });
  SetMap();
  UI->BattleInit();
  co_await proxy->syncCountDownStart();
  // Leaves the scene covered, as the fade has not been played yet; InMain() goes on to the error
  // dialog.
  if (proxy->isNetError()) co_return;

  UI->StopLoadingIcon();
  co_await Wave->BattleStart0(proxy->isResumeStart());
  co_await IEFade(true);
  co_await seconds(0.5);
  mode = GameMode::FadeIn;
}

void InGame::SetMap() {
  constexpr std::uint32_t firstMap = 190001;
  if (!BattleResource::LoadPrefab(proxy->getBackGround(), true, object()))
    BattleResource::LoadPrefab(firstMap, true, object());
}

// Until the battle's server begins it. Times are in milliseconds.
Task<> InGame::Waiting() {
  constexpr float grace = 500, probeInterval = 15000;
  // The last figure the server gave. The loop compares it with the present one: with 4000 left, a
  // change to 12000 raises the wait to 12000, and a change to 2000 leaves it at 4000.
  int told = proxy->getUntilStartMilliSeconds();
  if (told <= 0) co_return;
  // The token lives as long as this coroutine's frame, so the back key is given back however the
  // wait ends, also when the scene is destroyed in the middle of it.
  const Token back = BattleData::IsGvG() ? PushApplicationBack([this] { SetEscape(); }) : Token();
  const auto countdown =
      BattleResource::LoadPrefab(Resource::ingame_gvg_waiting, true, Variables->guiCamera->object());
  const auto waiting = countdown ? countdown->add<UIWaiting>() : nullptr;

  float left = static_cast<float>(told), untilProbe = probeInterval;
  // Once left has reached 0, the loop goes on only while the server still names a positive time,
  // and for 500 ms at most.
  while (left >= -grace && (left > 0 || proxy->getUntilStartMilliSeconds() > 0) && !proxy->isNetError()) {
    left -= Clock::get().frameTime() * 1000;
    // A later word of the server may lengthen the wait, but never cuts it.
    if (std::exchange(told, proxy->getUntilStartMilliSeconds()) != proxy->getUntilStartMilliSeconds())
      left = std::max(left, static_cast<float>(told));
    if (waiting) waiting->SetUntilTime(std::max(left, 0.0f) / 1000);
    co_await nextFrame();
    if (isEscape) co_return abandon();
    if ((untilProbe -= Clock::get().frameTime() * 1000) <= 0) {
      proxy->sendProbe();
      untilProbe = probeInterval;
    }
  }
  countdown->destroy();
}

Task<> InGame::BattleStart() {
  auto opening = proxy->isResumeStart() ? Wave->ResumeStart() : Wave->BattleStart1();
  co_await opening;
  co_await proxy->syncBattleStart(BattleData::Turn);
  // Set only after the proxy's sync has ended. Until then IsPlayMode() is false and update()
  // leaves the HUD alone.
  mode = GameMode::Play;
  UI->GamePlayStarted();
  Tutorial->RunWave1Script();
}

void InGame::Save(CBattleProxy::ESaveFlags flags) {
  if (!gsTutorial::IsFirstTutorial()) proxy->save(flags);
}

Task<> InGame::onError(EResult result) {
  if (!co_await UIDialogHolder::OpenVariableForce({dialogOf(result), {""}})) co_return;
  // Once Exit() has begun it waits for this dialog itself, and a second Exit() must not be
  // started. If userErrorResponse() says no, the battle simply goes on.
  if (isLeaving_ || (proxy && !proxy->userErrorResponse())) co_return;
  main_.cancel();
  timer_.cancel();
  abandon();
  main_ = run(Exit());
}

// Without stopTime the clock runs on, and only what asks IsPause() halts, such as the turn timer.
// The end of a pause sets the scale to 1 whichever kind it was.
void InGame::SetPause(bool pause, bool stopTime) {
  mode = pause ? GameMode::Pause : GameMode::Play;
  if (!pause || stopTime) Clock::get().setTimeScale(pause ? 0 : 1);
}

Token InGame::PushApplicationBack(std::function<void()> handler) {
  return gsTutorial::IsFirstTutorial() ? Token() : bs::App->PushApplicationBack(std::move(handler));
}

Task<> InGame::IEFade(bool fadeIn) {
  co_await until([] { return bsFadeManager::Instance() != nullptr; });
  bsFadeManager::Instance()->Play(fadeIn, 0.5f);
  // A manager that has gone away in the meantime counts as finished, so the wait can't hang on it.
  co_await until([] { return !bsFadeManager::Instance() || bsFadeManager::Instance()->IsFinish(); });
}

PART(InGame);

}  // namespace btl
