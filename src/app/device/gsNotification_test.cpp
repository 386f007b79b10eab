/*
 * Runs the notification classes together on a test device that writes what it is told to a log. A
 * test changes the refills or choices, pauses or resumes the app, and compares the log, so the
 * order of effects is checked as well as their content.
 */
#include "app/device/gsNotification.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/bsServerTime.h"
#include "app/device/bsAppPlugins.h"
#include "app/device/gsLocalNotification.h"
#include "app/device/gsPushService.h"
#include "app/gsDebug.h"
#include "engine/base/Format.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Refill = gsLocalNotification::Refill;

// The members are what the singletons' callbacks read: a test that changes stamina, battlePoints
// or choices changes the next answer.
struct Notifications : testing::Test {
  TestDevice device;
  SteppedTime time;
  Clock clock{time};
  bsServerTime server;
  bsApplication app;
  std::vector<std::string> log;
  Refill stamina{10, 10}, battlePoints{5, 5};
  bool choices[4] = {true, true, true, true};

  Notifications() {
    device.showNotice = [this](const Device::Notice& notice) {
      log.push_back(
          formatText("{0} in {1}: {2} {3}", notice.key, notice.seconds, notice.title, notice.message));
    };
    device.clearNotices = [this] { log.push_back("clear"); };
    device.setPushTag = [this](auto& name, auto& value) { log.push_back(name + "=" + value); };
    // Has to be set before gsLocalNotification's Create(), which subscribes to the app's events
    // through it.
    bs::App = &app;
    bsAppPlugins::CreateInstance();
    gsDebug::CreateInstance();
    gsLocalNotification::CreateInstance();
    gsPushService::CreateInstance();
    gsNotification::CreateInstance();
    gsLocalNotification::Instance()->Create({.stamina = [this] { return stamina; },
                                             .battlePoints = [this] { return battlePoints; },
                                             .text = [](int id) { return "text" + std::to_string(id); }});
  }
  // Runs before the members are destroyed, so the singletons that hold callbacks into them go
  // first.
  ~Notifications() { bsSingletons::destroyAll(); }

  // The push service comes first: it is off until its own Create(), and the tags that
  // gsNotification sends at once would be dropped.
  void create() {
    gsPushService::Instance()->Create();
    gsNotification::Instance()->Create(
        [this] {
          // In the order of the fields in Options, so choices[1] is the events and choices[2] the
          // news.
          return gsNotification::Options{&choices[0], &choices[1], &choices[2], &choices[3]};
        },
        [this] { log.push_back("save"); });
  }
  DateTime in(double seconds) const { return server.GetDataTimeNow() + TimeSpan::seconds(seconds); }
  // Empties the log first, so the result holds this pause alone.
  std::vector<std::string> pause() {
    log.clear();
    app.evPause();
    return log;
  }
};

}  // namespace

TEST_F(Notifications, TellWhenStaminaAndBattlePointsAreFull) {
  create();
  EXPECT_THAT(pause(), IsEmpty()) << "both are full";
  stamina = {3, 10, in(60.9)};
  // 0.9 seconds are cut to 0, too short for a notice, so only stamina's 60.9, cut to 60, appears.
  battlePoints = {4, 5, in(0.9)};
  EXPECT_THAT(pause(), ElementsAre("10000 in 60: text802 text803"));
  battlePoints.full = in(5);
  EXPECT_THAT(pause(), ElementsAre("10000 in 60: text802 text803", "10001 in 5: text804 text805"));
  log.clear();
  app.evResume();
  EXPECT_THAT(log, ElementsAre("clear"));
  log.clear();
  // A maximum of 0 is how onResume() knows that there is no player data yet.
  stamina = {};
  app.evResume();
  EXPECT_THAT(log, IsEmpty()) << "nobody has logged in who could set them anew";
  // Battle points are still due, so the silence below comes from the switch, which covers both
  // notices.
  gsNotification::SetOptionStamina(false);
  EXPECT_THAT(pause(), IsEmpty());
  // The short form uses key 10000 and leaves the title empty, hence the two spaces in the log.
  bsAppPlugins::Instance()->SetLocalNotification("no title", 7);
  EXPECT_THAT(log, ElementsAre("10000 in 7:  no title"));
}

TEST_F(Notifications, ChoicesAreAppliedAndSavedAtOnce) {
  choices[2] = false;
  create();
  // Stamina has no push tag, so its "save" stands alone before that of the events.
  EXPECT_THAT(log, ElementsAre("production=", "save", "Event=true", "save", "News=false", "save",
                               "GvGBtl=true", "save"));
  log.clear();
  gsNotification::SetOptionEvent(false);
  EXPECT_THAT(log, ElementsAre("Event=false", "save"));
  EXPECT_FALSE(choices[1]);
  EXPECT_FALSE(gsNotification::IsOptionEvent());
}

TEST_F(Notifications, WithoutItsSettingsThePushServiceStaysOff) {
  // One missing setting out of three is enough. The choices are still saved, but no tag goes out,
  // not even "production".
  bsAppSettings::PushService_ApplicationId.clear();
  create();
  EXPECT_THAT(log, ElementsAre("save", "save", "save", "save"));
}
