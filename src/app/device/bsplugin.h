#pragma once
#include <string>

// Facts about the device, and the player's permission to use its phone side.
struct bsplugin {
  static std::string GetVersionCode();
  static std::string GetVersionName();
  static std::string GetDeviceSystemVersion();
  static std::string GetDeviceModel();
  static std::string GetPlatformUserId();
  static std::string GetBackupId();
  static bool HasDeviceSim();
  static int StoregeAvailableMb();  // as much as an int holds when nobody can tell

  // The link that started the game, and what it says for a key; empty when there is none.
  static std::string getURLSchemeURI();
  static std::string getURLSchemeParam(const std::string& key);

  // True: the player is being asked, and `IsAndroidPhonePermissionSelecting` until the answer is there.
  static bool checkPhonePermission(const std::string& title, const std::string& msg1, const std::string& msg2,
                                   const std::string& msg3);
  static void RecvPermissionResult(const std::string& param);
  static void SetAndroidPhonePermission(bool permit);
  static bool HasAndroidPhonePermission();
  static bool IsAndroidPhonePermissionSelecting();
};
