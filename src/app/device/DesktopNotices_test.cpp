/*
 * Plays short games against scripts that stand in for systemctl and systemd-run, and compares the
 * commands that reach them. The scripts lie in a folder put first in PATH, wait there for the file
 * "go" and then add their words to "told". As they outlive the game, a test plays, lets them go,
 * and has told() wait for their end before it reads.
 */
#include "app/device/DesktopNotices.h"

#include <gmock/gmock.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <thread>

#include "app/Device_test.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"

namespace {

using namespace std::chrono;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

// Takes the place of the session's programs. It hangs until there is the file "go", and writes down what it
// was told.
constexpr const char* standIn = R"(#!/bin/sh
until [ -e "${0%/*}/go" ]; do sleep 0.01; done
words=$(printf '[%s]' "${0##*/}" "$@")
printf '%s.\n' "$words" >>"${0%/*}/told"
)";

struct Session : testing::Test {
  const TestDevice folder;
  const std::filesystem::path programs = folder.dataFolder;
  // Read before the constructor changes PATH, so that the destructor can put it back.
  const std::string path = std::getenv("PATH");

  Session() {
    for (const char* name : {"systemctl", "systemd-run"}) make(name, standIn);
    ::setenv("PATH", (programs.string() + ":" + path).c_str(), 1);
    ::prctl(PR_SET_CHILD_SUBREAPER, 1);  // what the game leaves behind is this test's
  }
  ~Session() {
    ::prctl(PR_SET_CHILD_SUBREAPER, 0);
    ::setenv("PATH", path.c_str(), 1);
  }

  void make(const char* name, const char* script) const {
    writeFile(programs / name, script);
    permissions(programs / name, std::filesystem::perms::owner_all);
  }
  // Plays a game to its end.
  static void play(const std::function<void(Device&)>& game, double patience = 60) {
    // With this device goes the session that its functions hold. That closes the line to xargs,
    // which still works off what it has been told.
    TestDevice device;
    DesktopNotices::use(device, patience);
    game(device);
  }
  void letGo() { writeFile(programs / "go", ""); }

  // What it was told by the time when nothing is left of its programs.
  std::vector<std::string> told() {
    // waitpid gives 0 while programs run and -1 once no child is left, which ends the loop.
    // Orphans count too, since the fixture adopts them.
    for (const auto end = steady_clock::now() + 1min; ::waitpid(-1, nullptr, WNOHANG) >= 0;
         std::this_thread::sleep_for(1ms))
      if (steady_clock::now() > end) throw std::runtime_error("a program hangs for ever");
    // Each record ends with the separator, so the last piece is empty; the tests expect it as "".
    return split(readText(programs / "told").value_or(""), ".\n");
  }
};

TEST_F(Session, IsToldLetterByLetterAndInTurnThoughTheGameHasEnded) {
  play([](Device& device) {
    device.clearNotices();
    device.showNotice({7, 60, "-「$HOME」 100%n", "\"a\" & 'b' <i>\\n\n$5"});
    device.clearNotices();
  });
  letGo();
  // Three calls make four commands, as showNotice first stops the units of the same key. The
  // dollar sign is doubled in title and message, but markup is escaped in the message only.
  EXPECT_THAT(told(),
              ElementsAre(EndsWith("-*.service]"), AllOf(StartsWith("[systemctl]"), EndsWith("-7.service]")),
                          AllOf(StartsWith("[systemd-run]"), HasSubstr("-7]"),
                                EndsWith("[-「$$HOME」 100%n]"
                                         "[\"a\" &amp; 'b' &lt;i&gt;\\n\n$$5][0][0][-1]")),
                          EndsWith("-*.service]"), ""));
}

TEST_F(Session, KnowsGamesWithOtherDataApart) {
  letGo();
  for (int i = 0; i < 2; ++i) play([](Device& device) { device.clearNotices(); });
  const auto all = told();
  ASSERT_EQ(all.size(), 3u);
  EXPECT_NE(all[0], all[1]);
}

TEST_F(Session, DoesWhatItCanWhenAProgramHangs) {
  // This one ignores the TERM sent after 0.2 seconds, so it takes the KILL a second later to let
  // the next command have its turn.
  make("systemctl", "#!/bin/sh\ntrap '' TERM\nexec sleep 60\n");
  letGo();
  play([](Device& device) { device.showNotice({7, 60, "", ""}); }, 0.2);
  EXPECT_THAT(told(), ElementsAre(StartsWith("[systemd-run]"), ""));
}

}  // namespace
