/*
 * Checks how the identifier is made, kept and repaired by means of its file and the copy beside
 * it. Since the device remembers it in installId, a test clears that to play a new start.
 */
#include "app/device/UUID.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "engine/base/Files.h"

namespace {

// What a new start of the game gives with this in the identifier's file.
std::string identifierFrom(TestDevice& device, std::string_view content) {
  createFolders(device.dataFolder / "data");
  writeFile(device.dataFolder / "data/.uuid", content);
  device.installId.clear();
  return UUID::Identifier();
}

// As generate() builds it: a fixed 4 opens the third group, and the fourth begins with 8, 9, A or
// B because its top two bits are set to 10.
constexpr const char* form = "[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}";

}  // namespace

TEST(UUID, IsMadeOnceForAnInstallation) {
  TestDevice device, other;  // the second is the current one
  const std::string id = UUID::Identifier();
  EXPECT_THAT(id, testing::MatchesRegex("[0-9A-F-]{36}"));
  EXPECT_EQ(readText(other.dataFolder / "data/.uuid"), id);
  other.installId.clear();
  EXPECT_EQ(UUID::Identifier(), id) << "the next start reads it";
}

TEST(UUID, DamageIsRepaired) {
  TestDevice device;
  const std::string good = "0123ABCD-0123-4567-89AB-0123456789AB";
  EXPECT_EQ(identifierFrom(device, good), good);
  // Blanks and line ends around it are trimmed before the check, so this is no damage.
  EXPECT_EQ(identifierFrom(device, " " + good + "\r\n"), good);
  // 4566 instead of 4567 is one wrong character; up to 8 count as damage, and the copy wins.
  EXPECT_EQ(identifierFrom(device, "0123ABCD-0123-4566-89AB-0123456789AB"), good) << "one wrong bit";
  for (const char* damaged :
       {"", "\n", "0123ABCD-0123-4567-89AB-0123456789A", "0123ABCD-0123-4567-89ABx0123456789AB"}) {
    // The round before left a copy of a random identifier. That differs in far more than 8 places,
    // so the good one is accepted and copied anew.
    EXPECT_EQ(identifierFrom(device, good), good);
    EXPECT_EQ(identifierFrom(device, damaged), good) << "from the copy";
    EXPECT_EQ(readText(device.dataFolder / "data/.uuid"), good);

    // Now the copy's two lines differ, so it is of no use either and a new identifier must be
    // made.
    writeFile(device.dataFolder / "data/.uuid.copy", good + "\n" + damaged);
    const std::string made = identifierFrom(device, damaged);
    EXPECT_THAT(made, testing::MatchesRegex(form)) << damaged;
    EXPECT_EQ(readText(device.dataFolder / "data/.uuid"), made);
    EXPECT_EQ(readText(device.dataFolder / "data/.uuid.old"), damaged);
  }
}
