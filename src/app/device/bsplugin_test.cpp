/*
 * Checks the device facts, the forced log line and the phone permission, with a TestDevice as the
 * one that Device::get() gives. The permission test also needs a started bsUrlScheme, because its
 * start() is what joins the device's answers to bsplugin.
 */
#include "app/device/bsplugin.h"

#include <gtest/gtest.h>

#include <limits>

#include "app/Device_test.h"
#include "app/device/NativeLog.h"
#include "app/device/bsUrlScheme.h"

TEST(DeviceFacts, StorageThatCannotBeReadCountsAsEnough) {
  TestDevice device;
  EXPECT_LT(bsplugin::StoregeAvailableMb(), std::numeric_limits<int>::max());
  // The newer Device takes over behind Device::get(), so the free space is now asked of a folder
  // that doesn't exist.
  Device away("/no/such/folder");
  EXPECT_EQ(bsplugin::StoregeAvailableMb(), std::numeric_limits<int>::max());
}

TEST(DeviceFacts, TheStartLinkIsReadByItsKeys) {
  TestDevice device;
  EXPECT_EQ(bsplugin::getURLSchemeParam("view"), "");
  device.startLink = "app://game?view=zinda&arg1=12";
  EXPECT_EQ(bsplugin::getURLSchemeParam("view"), "zinda");
  EXPECT_EQ(bsplugin::getURLSchemeParam("arg1"), "12");
  // "arg" is only the beginning of "arg1"; the "=" added to the key keeps them apart.
  EXPECT_EQ(bsplugin::getURLSchemeParam("arg"), "");
}

TEST(NativeLog, SaysWhenSomethingWasForced) {
  SteppedTime time;
  Clock clock{time};
  std::string line;
  Log::setSink([&](Log::Level, std::string_view text) { line = text; });
  NativeLog::nPrintForce("here");
  // The sink writes to a local string, so it must be gone before the test ends.
  Log::setSink(nullptr);
  EXPECT_EQ(line, "<b>[2026-01-01 12:00:00.000]</b>\nhere");
}

TEST(DeviceFacts, ThePhonePermissionIsAskedForWhereItIsNeeded) {
  TestDevice device;
  EXPECT_FALSE(bsplugin::checkPhonePermission("title", "1", "2", "3"));
  EXPECT_TRUE(bsplugin::HasAndroidPhonePermission()) << "nobody needs to be asked";

  bsUrlScheme messages;
  // Subscribes RecvPermissionResult; without it the answers below would change nothing.
  messages.start();
  // True means that the player is being asked, so the state stays Selecting until
  // permissionAnswered.
  device.askPhonePermission = [](auto& title, auto& texts) { return title == "title" && texts.size() == 3; };
  const std::pair<const char*, bool> answers[] = {{"PhonePermission_GRANTED", true},
                                                  {"PhonePermission_DENIED", false},
                                                  {"phonepermission_granted", false}};
  for (const auto& [answer, granted] : answers) {
    EXPECT_TRUE(bsplugin::checkPhonePermission("title", "1", "2", "3"));
    EXPECT_TRUE(bsplugin::IsAndroidPhonePermissionSelecting());
    device.permissionAnswered(answer);
    EXPECT_FALSE(bsplugin::IsAndroidPhonePermissionSelecting());
    EXPECT_EQ(bsplugin::HasAndroidPhonePermission(), granted) << answer;
  }
}
