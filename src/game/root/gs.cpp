/*
 * Ties the game's systems to the player's data, the tutorial and the views. Waking creates the
 * instances and sets up the sound; the rest waits in FinalSetup until the first root and the data
 * are ready. What the systems need later is handed over mostly as functions, so that they read the
 * state of the moment in which they ask.
 */
#include "game/root/gs.h"

#include "app/bs.h"
#include "app/device/gsAttribution.h"
#include "app/device/gsLocalNotification.h"
#include "app/device/gsNotification.h"
#include "app/device/gsPushService.h"
#include "app/device/gsURLScheme.h"
#include "app/gsDebug.h"
#include "assets/sound/gsSound.h"
#include "data/gd.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserGeneral.h"
#include "engine/scene/World.h"
#include "game/download/gsDownload.h"
#include "game/root/CreateInstances.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/gdTable.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/dialog/UIKiyakuDialog.h"
#include "ui/view/UIViewHolder.h"

namespace {

// Amounts and recovery dates are fetched at each call, not when the source is handed over, so a
// later change of the player's data is seen.
gsLocalNotification::Source refills() {
  using Refill = gsLocalNotification::Refill;
  return {
      .stamina =
          [] {
            const gdUserGeneral& player = gdUserData::General();
            return Refill{player.Stamina(), player.StaminaMax(), player.StaminaRecoveryDate()};
          },
      .battlePoints =
          [] {
            const gdUserGeneral& player = gdUserData::General();
            return Refill{player.Bp(), player.BpMax(), player.BpRecoveryDate()};
          },
      .text = gdTable::GetString,
  };
}

gsNotification::Options notices() {
  // The pointers lead into the stored options themselves: a switch changed through them changes
  // OptionInfo, and the save function given to Create beside this one writes it out.
  gdUserDataLocal::Option& option = gdUserData::Local().OptionInfo;
  return {&option.LocalNotificationStamina, &option.PushNotificationEvent, &option.PushNotificationNews,
          &option.PushNotificationGvGBtl};
}

// False before the first view, for which the holder itself looks what was asked for. Later a view that it
// refuses, such as the one that is shown, is forgotten with its option.
bool changeView(int view) {
  const auto holder = World::get().find(bs::exe)->get<UIViewHolder>();
  if (!holder || !holder->Current()) return false;
  // A refused view still counts as dealt with, so true follows here too.
  if (!holder->ChangeView(view)) gsURLScheme::Instance()->TransInfo.ClearOptionInfo();
  return true;
}

gsURLScheme::Reach reachOfLinks() {
  return {
      .isFirstTutorial = gsTutorial::IsFirstTutorial,
      .isLock = gsTutorial::IsLock,
      .changeView = changeView,
      .closeWebView = UIDialogHolder::CloseWebViewFull,
      .kiyakuRead = [] { UIKiyakuDialog::KiyakuRead = true; },
  };
}

}  // namespace

void gs::wake() {
  if (Instance) return;
  Instance = this;
  createInstances<gsDebug, gsSound, gsLocalNotification, gsPushService, gsNotification, gsURLScheme,
                  gsTutorial, gsDownload, gsAttribution>();
  gsSound::Instance()->Create();
  run(FinalSetup());
}

Task<> gs::FinalSetup() {
  // bsRoot::wake adds this component before it raises the flag at its end, so the wait is needed
  // even in an ordinary start.
  co_await until([] { return bs::isInitialized; });
  co_await until([] { return gd::isInitialized; });
  // Sound options come from the local user data, so this must not move above the wait for gd.
  gsSound::ResetOption(gdUserData::Local().OptionInfo);
  gsLocalNotification::Instance()->Create(refills());
  gsPushService::Instance()->Create();
  gsNotification::Instance()->Create(notices, [] { gdUserData::Local().SaveOption(); });
  gsURLScheme::Instance()->Create(reachOfLinks());
}

void gs::update() { gsTutorial::Instance()->Update(); }
