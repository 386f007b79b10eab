/*
 * Schedules local notices when the game pauses and clears them when it resumes. What to say and
 * when comes from the functions handed to Create(), which are asked anew at each pause.
 */
#include "app/device/gsLocalNotification.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/bsServerTime.h"
#include "app/device/bsAppPlugins.h"
#include "app/gsDebug.h"
#include "engine/base/Format.h"

namespace {

using Source = gsLocalNotification::Source;

// The first field picks the Source function to ask, so a new kind of notice needs a row here and a
// field there.
const struct {
  std::function<gsLocalNotification::Refill()> Source::*refill;
  int key, title, message;
  const char* shortName;
} notices[] = {
    {&Source::stamina, 10000, 802, 803, "St"},
    {&Source::battlePoints, 10001, 804, 805, "Bp"},
};

}  // namespace

void gsLocalNotification::Create(Source source) {
  source_ = std::move(source);
  whenPaused_ = bs::App->evPause.subscribe([this] { onPause(); });
  whenResumed_ = bs::App->evResume.subscribe([this] { onResume(); });
}

void gsLocalNotification::onPause() {
  auto& plugins = *bsAppPlugins::Instance();
  std::string all;
  for (const auto& notice : notices) {
    const Refill refill = (source_.*notice.refill)();
    // The division drops fractions: 60.9 seconds become 60, and 0.9 become 0, which is skipped
    // below.
    const auto seconds = (refill.full - bsServerTime::get().GetDataTimeNow()).ticks / TimeSpan::perSecond;
    if (refill.value >= refill.max || seconds < 1) continue;
    // Gathered before the switch is looked at, so the test notice lists the times even when
    // NotifyStamina is off.
    all += formatText("{0}:{1} ", notice.shortName, seconds);
    if (NotifyStamina)
      plugins.SetLocalNotification(source_.text(notice.title), source_.text(notice.message), seconds,
                                   notice.key);
  }
  // Shares key 10000 with the stamina notice.
  if (gsDebug::Instance()->UseTestLocalNotify)
    plugins.SetLocalNotification("デバッグ通知", "message:" + all, 10, notices[0].key);
}

// Before the login those of the last game go on waiting, since none can be set anew.
void gsLocalNotification::onResume() {
  if (source_.stamina().max != 0) bsAppPlugins::Instance()->ClearLocalNotification();
}
