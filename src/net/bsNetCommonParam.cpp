/*
 * Builds the headers and the extra JSON that go with one request, reading the device, the app
 * settings, the saved table dates and the struct's own fields at the moment of the call. The call
 * also moves `RequestId` on, so whoever needs to keep an id has to keep the `Common` that came
 * with it.
 */
#include "net/bsNetCommonParam.h"

#include "app/bsAppSettings.h"
#include "app/device/UUID.h"
#include "app/device/bsplugin.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Clock.h"

bsNetCommonParam::Common bsNetCommonParam::GetCommonParam(bool isUnnecessaryAuth) {
  // The time in milliseconds, or the next number where that has been used.
  const std::uint64_t now = (Clock::get().universalTime() - DateTime::fromUnix(0)).ticks / 10'000;
  // After id 1000 a clock at 5000 gives 5000, while one still at 1000, or set back to 400, gives
  // 1001. This has to come before the list below, which sends the new value.
  RequestId = std::max(RequestId + 1, now);

  const auto& master = gdUserData::Local().MasterUpdateInfo;
  Common common{{
                    {"Accept-Encoding", "gzip"},
                    {"X-Platform", "1"},
                    {"X-Platform-Version", bsplugin::GetDeviceSystemVersion()},
                    {"X-Model", bsplugin::GetDeviceModel()},
                    {"X-Sim", bsplugin::HasDeviceSim() ? "1" : "0"},
                    {"X-Uuid", UUID::Identifier()},
                    {"X-Platform-User-Id", bsplugin::GetPlatformUserId()},
                    {"X-Backup-Id", BackupId},
                    {"X-App-Store", "1"},
                    {"X-App-Version", bsplugin::GetVersionName()},
                    {"X-App-Package-Id", "1"},
                    {"X-Region", "1"},
                    {"X-Timezone", bsAppSettings::Timezone},
                    {"X-Country", bsAppSettings::Country},
                    {"X-Currency", bsAppSettings::Currency},
                    {"X-Language", bsAppSettings::Language},
                    {"X-Player-Id", std::to_string(PlayerId)},
                    {"X-Request-Id", std::to_string(RequestId)},
                    {"X-Master-Max-Update", master.update.text()},
                    {"X-Master-Max-Opdate", master.opdate.text()},
                    {"X-Master-Get-Date", master.getdate.text()},
                },
                {}};
  // Without a session there is no Cookie header at all, rather than an empty one.
  if (!isUnnecessaryAuth && !Cookie.empty()) common.headers.emplace_back("Cookie", Cookie);
  if (DebugMode) common.headers.emplace_back("X-Debug-Mode", "1");
  if (DebugMainteMode) common.headers.emplace_back("X-Mainte-Mode", "1");
  // A bare member without braces or commas, to be joined into a body.
  if (DebugWaiting) common.members = "\"debug_waiting\":1";
  return common;
}
