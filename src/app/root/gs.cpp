/*
 * Creates the service singletons once, but holds back Create() of the push service until bs is
 * ready.
 */
#include "app/root/gs.h"

#include "app/bs.h"
#include "app/gsAttribution.h"
#include "app/gsDebug.h"
#include "app/gsLocalNotification.h"
#include "app/gsNotification.h"
#include "app/gsPushService.h"
#include "app/gsURLScheme.h"

namespace {

template <class... All>
void create() {
  (All::CreateInstance(), ...);
}

}  // namespace

void gs::wake() {
  if (Instance) return;
  Instance = this;
  create<gsDebug, gsLocalNotification, gsPushService, gsNotification, gsURLScheme, gsAttribution>();
  run(FinalSetup());
}

Task<> gs::FinalSetup() {
  // bs::wake() adds gs before it sets this flag, with App and UrlScheme still to be filled in.
  co_await until([] { return bs::isInitialized; });
  gsPushService::Instance()->Create();
}

void gs::update() {}
