/*
 * Follows links from the device's event through bsUrlScheme and gsURLScheme to what they cause.
 * The fixture replaces everything a link can reach with functions that write to a log, while scene
 * changes are read from bsSceneManager and pending screens from TransInfo. The last test does
 * without the fixture and gives addresses to the device's own openAddress.
 */
#include "app/device/gsURLScheme.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "app/bs.h"
#include "app/device/bsUrlScheme.h"
#include "app/scene/bsSceneManager.h"
#include "engine/run/Engine.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The game up to where links are followed, with what they reach written to a log.
struct Links : testing::Test {
  TestDevice device;
  bsUrlScheme receiver;
  gsURLScheme links;
  std::vector<std::string> log;
  bool firstTutorial = false, holderIsUp = true;
  // The one feature that isLock reports as locked; 0 is none of those in the table.
  int locked = 0;

  Links() {
    bsSceneManager::CreateInstance();
    // Starts from a fresh manager, so no requested scene is left in Next.
    scenes() = {};
    device.openAddress = [this](auto& address) { log.push_back("browse " + address); };
  }
  ~Links() { bsSceneManager::DestroyInstance(); }

  static bsSceneManager& scenes() { return *bsSceneManager::Instance(); }

  // The order matters: the receiver parses the start link, then bs::UrlScheme names it, and only
  // then can Create() read its parts and act on them.
  void start(bsScene::ID scene, const std::string& link = "") {
    scenes().Current = scene;
    device.startLink = link;
    receiver.start();
    bs::UrlScheme = &receiver;
    links.Create({.isFirstTutorial = [this] { return firstTutorial; },
                  .isLock = [this](int feature) { return feature == locked; },
                  .changeView =
                      [this](int view) {
                        if (!holderIsUp) return false;
                        log.push_back("view " + std::to_string(view) + " " + links.TransInfo.Option1);
                        // While the home scene is up the view changes directly, and no first view
                        // may be left pending for a later start.
                        EXPECT_EQ(links.TransInfo.ViewId, 0);
                        return true;
                      },
                  .closeWebView = [this] { log.push_back("close web view"); },
                  .kiyakuRead = [this] { log.push_back("terms read"); }});
  }
  // What a link does.
  std::vector<std::string> follow(const std::string& link) {
    device.linkOpened(link);
    return std::exchange(log, {});
  }
};

}  // namespace

TEST_F(Links, AreTakenApart) {
  // In "arg1=b&view=a" the "view=" becomes "&arg1=", giving "arg1=b&&arg1=a", which splits into
  // "arg1=b&" and "a". Empty pieces are skipped, so the rest move forward. Without a '?' all three
  // parts stay empty.
  const struct {
    const char *link, *view, *arg1, *arg2;
  } cases[] = {
      {"", "", "", ""},
      {"app://view=home", "", "", ""},
      {"app://x?view=home", "home", "", ""},
      {"app://x?view=a&arg1=b&arg2=c", "a", "b", "c"},
      {"app://x?view=a&arg2=b", "a", "b", ""},
      {"app://x?arg1=b&view=a", "arg1=b&", "a", ""},
      {"app://x?y?view=a", "a", "", ""},
      {"app://x?view=browser&arg1=http://y/?a=1&b=2", "browser", "http://y/?a=1&b=2", ""},
      {"app://x?view=browser&arg1=http://y/?view=3", "browser", "http://y/?view=3", ""},
  };
  start(bsScene::HOME);
  for (const auto& c : cases) {
    // Called directly: the event acts on the links too, but only the three parts are compared.
    receiver.recvCustomUrl(c.link);
    EXPECT_THAT((std::vector{receiver.ParamView, receiver.ParamArg1, receiver.ParamArg2}),
                ElementsAre(c.view, c.arg1, c.arg2))
        << c.link;
  }
}

TEST_F(Links, OpenScreensInTheHomeScene) {
  start(bsScene::HOME);
  // The shop takes no option, so the 9 is dropped and the entry ends in a blank.
  EXPECT_THAT(follow("app://x?view=shop_top&arg1=9"), ElementsAre("close web view", "view 76 "));
  EXPECT_THAT(follow("app://x?view=world_map&arg1=12"), ElementsAre("close web view", "view 53 12"));
  EXPECT_EQ(links.TransInfo.GetOption1_ULong(), 12u);
  EXPECT_THAT(follow("app://x?view=elsewhere"), IsEmpty());
  // 11 is the lock of "guild_top". An empty log also shows that the web view wasn't closed.
  locked = 11;
  EXPECT_THAT(follow("app://x?view=guild_top"), IsEmpty());
  // The first tutorial blocks even "home", which has no lock of its own.
  firstTutorial = true;
  EXPECT_THAT(follow("app://x?view=home"), IsEmpty());
  EXPECT_EQ(scenes().Next, bsScene::NULL_);
}

TEST_F(Links, HaveTheirScreensAndLocks) {
  const struct {
    std::string target, opened;
    int lock;  // 0: it has none
  } cases[] = {{"home", "view 2 ", 0},           {"guild_top", "view 3 ", 11},
               {"zinda_top", "view 73 ", 0},     {"zinda", "view 73 5", 0},
               {"shop_top", "view 76 ", 0},      {"normal_mission", "view 53 ", 7},
               {"event_mission", "view 56 ", 8}, {"world_map", "view 53 5", 7}};
  start(bsScene::HOME);
  // Tries each target with each single lock from 1 to 15. The last round counts: 15 is the table's
  // mark for no lock, and if isLock were asked about it, "home" would stay shut there.
  for (const auto& c : cases)
    for (locked = 1; locked <= 15; ++locked) {
      const auto done = follow("app://x?view=" + c.target + "&arg1=5");
      // A link that opens something logs the closing of the web view first, so the view is the
      // last entry.
      EXPECT_EQ(done.empty() ? "" : done.back(), locked == c.lock ? "" : c.opened) << c.target << locked;
    }
}

TEST_F(Links, GoToTheHomeSceneFromABattle) {
  start(bsScene::BATTLE);
  follow("app://x?view=zinda&arg1=7");
  // No view changes during a battle; the home scene is requested, and TransInfo names the view it
  // shall open.
  EXPECT_EQ(scenes().Next, bsScene::HOME);
  EXPECT_EQ(links.TransInfo.GetViewId(), 73);
  EXPECT_EQ(links.TransInfo.GetOption1_ULong(), 7u);
}

TEST_F(Links, NameTheFirstViewWhileTheHomeSceneStarts) {
  start(bsScene::HOME);
  // changeView now returns false, so open() goes on to leave the screen in TransInfo.
  holderIsUp = false;
  follow("app://x?view=shop_top");
  EXPECT_EQ(links.TransInfo.GetViewId(), 76);
}

TEST_F(Links, WaitForTheLogin) {
  // Must not cost the link its place: locks are looked at when the home scene starts, not when the
  // link comes.
  firstTutorial = true;  // nothing is known of the player yet
  start(bsScene::START_UP, "app://x?view=world_map&arg1=3");
  EXPECT_EQ(scenes().Next, bsScene::NULL_) << "it must not jump out of the login";
  EXPECT_FALSE(links.TransInfo.IsSceneTransition());

  firstTutorial = false;
  links.HomeStarted(true);
  EXPECT_EQ(links.TransInfo.GetViewId(), 53);
  EXPECT_EQ(links.TransInfo.GetOption1_ULong(), 3u);

  // Cleared by hand, so that a second use of the same link would show.
  links.TransInfo = {};
  links.HomeStarted(true);
  EXPECT_FALSE(links.TransInfo.IsSceneTransition()) << "only once";

  scenes().Current = bsScene::TITLE;
  // The lock of "event_mission".
  locked = 8;
  follow("app://x?view=event_mission");
  links.HomeStarted(true);
  EXPECT_FALSE(links.TransInfo.IsSceneTransition()) << "locked for this player";

  follow("app://x?view=shop_top");
  // Uses the link up without following it, so the next call finds nothing waiting.
  links.HomeStarted(false);
  links.HomeStarted(true);
  EXPECT_FALSE(links.TransInfo.IsSceneTransition()) << "a battle has gone on instead";
}

TEST_F(Links, WithoutAScreenActAtOnce) {
  // Locks and the tutorial hold for screens only, so the links below work all the same.
  firstTutorial = true;
  start(bsScene::TITLE, "app://x?view=loaded");
  EXPECT_THAT(std::exchange(log, {}), ElementsAre("terms read"));
  EXPECT_THAT(follow("app://x?view=browser&arg1=' https://y/?a=1 '"), ElementsAre("browse https://y/?a=1"));
  EXPECT_THAT(follow("app://x?view=title"), ElementsAre("close web view"));
  EXPECT_EQ(scenes().Next, bsScene::NULL_) << "there already";
  scenes().Current = bsScene::HOME;
  follow("app://x?view=title");
  EXPECT_EQ(scenes().Next, bsScene::TITLE);
}

// Anybody can put a link into a page.
TEST(LinksToTheBrowser, OpenWebPagesOnly) {
  Engine engine({.headless = true});
  TestDevice device;
  std::vector<std::string> refused;
  Log::setSink([&](Log::Level, std::string_view text) { refused.emplace_back(text); });
  // The two web addresses must log nothing, whatever the case of their scheme; each of the other
  // four logs one line.
  for (const char* address :
       {"https://y/?a=1", "HTTP://y", "file:///etc/passwd", "javascript:x", "--version", ""})
    device.openAddress(address);
  Log::setSink(nullptr);
  // The last matcher fits any text, so for the empty address it is the number of entries that
  // tells.
  EXPECT_THAT(refused, ElementsAre(testing::HasSubstr("file"), testing::HasSubstr("javascript"),
                                   testing::HasSubstr("--version"), testing::HasSubstr("")));
}
