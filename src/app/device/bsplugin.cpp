/*
 * Answers questions about the device by asking the current Device at each call, so nothing is
 * cached here. The phone permission is a small state kept in Device: asking sets it to Selecting,
 * and the answer, which arrives through RecvPermissionResult(), settles it as granted or refused.
 */
#include "app/device/bsplugin.h"

#include "app/device/Device.h"
#include "engine/base/Text.h"

using Permission = Device::Permission;

std::string bsplugin::GetVersionCode() { return std::to_string(Device::get().versionCode); }
std::string bsplugin::GetVersionName() { return Device::get().versionName; }
std::string bsplugin::GetDeviceSystemVersion() { return Device::get().systemVersion; }
std::string bsplugin::GetDeviceModel() { return Device::get().model; }
std::string bsplugin::GetPlatformUserId() { return Device::get().userId; }
std::string bsplugin::GetBackupId() { return Device::get().backupId; }
bool bsplugin::HasDeviceSim() { return Device::get().hasSim; }

int bsplugin::StoregeAvailableMb() { return Device::get().freeMegabytes(); }

std::string bsplugin::getURLSchemeURI() { return Device::get().startLink; }
std::string bsplugin::getURLSchemeParam(const std::string& key) {
  const std::string link = getURLSchemeURI();
  // Without a '?' find() gives npos, and npos + 1 wraps to 0, so the whole link is searched. The
  // first member with the key wins.
  for (const std::string& member : split(link.substr(link.find('?') + 1), "&"))
    if (member.starts_with(key + "=")) return member.substr(key.size() + 1);
  return "";
}

bool bsplugin::checkPhonePermission(const std::string& title, const std::string& msg1,
                                    const std::string& msg2, const std::string& msg3) {
  // Set before asking, so that an answer given during the call isn't overwritten.
  Device::get().phonePermission = Permission::Selecting;
  const bool asked = Device::get().askPhonePermission(title, {msg1, msg2, msg3});
  // No question was put to the player, so the permission counts as granted.
  if (!asked) SetAndroidPhonePermission(true);
  return asked;
}

void bsplugin::RecvPermissionResult(const std::string& param) {
  // The comparison is exact: any other text, also one in another case, is a refusal.
  SetAndroidPhonePermission(param == "PhonePermission_GRANTED");
}
void bsplugin::SetAndroidPhonePermission(bool permit) {
  Device::get().phonePermission = permit ? Permission::Granted : Permission::Refused;
}
bool bsplugin::HasAndroidPhonePermission() { return Device::get().phonePermission == Permission::Granted; }
bool bsplugin::IsAndroidPhonePermissionSelecting() {
  return Device::get().phonePermission == Permission::Selecting;
}
