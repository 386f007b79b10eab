/*
 * Fills a Device with what the system says of itself and gives its functions their defaults.
 * Notices, push tags and events only go to the log, while free space is really measured. The
 * functions can be replaced later, as DesktopNotices does with two of them.
 */
#include "app/device/Device.h"

#include <sys/utsname.h>

#include <limits>

#include "engine/base/Format.h"
#include "engine/run/Engine.h"

Device::Device(std::filesystem::path data) : dataFolder(std::move(data)) {
  utsname system{};
  if (::uname(&system) == 0) {
    systemVersion = system.release;
    model = std::string(system.sysname) + " " + system.machine;
  }
  askPhonePermission = [](auto&, auto&) { return false; };
  showNotice = [](const Notice& notice) {
    Log::info(formatText("notice {0} in {1} s: {2}: {3}", notice.key, notice.seconds, notice.title,
                         notice.message));
  };
  clearNotices = [] { Log::info("notices cleared"); };
  setPushTag = [](auto& name, auto& value) { Log::info("push tag " + name + ": " + value); };
  sendEvent = [](auto&) { Log::info("event for the attribution service"); };
  freeMegabytes = [this] {
    std::error_code unknown;
    const auto space = std::filesystem::space(dataFolder, unknown);
    constexpr int most = std::numeric_limits<int>::max();
    // The shift counts whole megabytes: 3,000,000 bytes give 2. The limit keeps the cast within an
    // int, and a failed query counts as plenty of space.
    return unknown ? most : static_cast<int>(std::min<std::uintmax_t>(space.available >> 20, most));
  };
  openAddress = [](auto& address) { Engine::get().openAddress(address); };
}
