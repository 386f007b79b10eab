/*
 * Runs the whole game under a Driver and checks what a player or the device would notice. Most
 * cases hand over a start function, wait for the title with reachTitle, then send keys, taps,
 * pauses or links and step frames so that dialogs and tasks get their turn. Results are read from
 * the singletons that the game itself uses. The cases about stored files put the process id into
 * their folder's name, which keeps parallel runs apart.
 */
#include "game/root/Game.h"

#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/gsDebug.h"
#include "app/input/bsInputTouch.h"
#include "data/gd.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "net/bsNetworkManager.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "ui/dialog/UIKiyakuDialog.h"

namespace {

void start(Engine& engine) { Game::start(engine); }

void reachTitle(Driver& client) {
  // The scene's name is not enough: bsSceneFacade switches bs::exe on some frames after the scene
  // has come, and until then its content does not run.
  client.until(
      [] { return World::get().sceneName() == "title" && World::get().find(bs::exe)->isActiveInTree(); });
  client.frames(2);
}

TEST(Game, AsksInItsTitleWhetherToQuit) {
  Driver client(start);
  reachTitle(client);
  client.back();
  client.frames(20);
  client.tap("DialogHolder/…/btn_dialog_l");
  client.frames(30);
  EXPECT_FALSE(Engine::get().quitting());
  client.back();
  client.tap("DialogHolder/…/btn_dialog_r");
  EXPECT_TRUE(Engine::get().quitting());
}

// A failed refresh asks while others still wait for it.
TEST(Game, AsksThePlayerWhileTheNetworkIsBusy) {
  Driver client(start);
  reachTitle(client);
  netScreen& screen = *bsNetworkManager::Instance()->screen;
  // No Busy::No follows, so netDialogs still holds the indicator's token while the question is
  // open, and the tap must reach the dialog all the same.
  screen.Indicator(netScreen::Busy::Waiting);
  client.frames(30);
  bool tapped = false;
  screen.Ask("エラー", "もう一度？", "OK", [&](bool answer) { tapped = answer; });
  client.frames(30);
  client.tap("DialogHolder/…/btn_dialog_c");
  EXPECT_TRUE(tapped);
}

TEST(Game, LosesNoTapToAPoll) {
  Driver client(start);
  reachTitle(client);
  client.back();
  client.frames(20);
  bsNetworkManager::Instance()->screen->Indicator(netScreen::Busy::InBackground);
  client.tap("DialogHolder/…/btn_dialog_r");
  EXPECT_TRUE(Engine::get().quitting());
}

TEST(Game, SetsUpItsSystems) {
  std::vector<std::string> tags;
  Driver client([&](Engine& engine) {
    Game::start(engine);
    // Hooked in before the first frame, because the tags are set on the way to the title; after
    // reachTitle it would be too late.
    Device::get().setPushTag = [&](auto& name, auto&) { tags.push_back(name); };
  });
  reachTitle(client);
  EXPECT_THAT(tags, testing::IsSupersetOf({"Event", "News", "GvGBtl"}));

  // The link reaches KiyakuRead through the callback that gs::FinalSetup hands to gsURLScheme in
  // its last step, so this also shows that the set-up came to its end.
  Device::get().linkOpened("app://game?view=loaded");
  EXPECT_TRUE(UIKiyakuDialog::KiyakuRead);

  int notices = 0;
  Device::get().showNotice = [&](auto&) { ++notices; };
  gsDebug::Instance()->UseTestLocalNotify = true;
  client.pause();
  client.frames(2);
  client.resume();
  EXPECT_EQ(notices, 1);

  int taps = 0;
  const Token tapped = bsInputTouch::Instance()->OnTap.subscribe([&](auto&) { ++taps; });
  Input::get().fingerDown(1, {2, 2});
  // Down and up come with no frame between them, and must still count as one tap.
  Input::get().fingerUp(1, {2, 2});
  client.frames(3);
  EXPECT_EQ(taps, 1);

  Engine::get().quit();
  Engine::get().run();
  EXPECT_EQ(notices, 2) << "the game was closed";
}

TEST(Game, GivesTheBackKeyToTheTutorialBeforeAllOthers) {
  Driver client(start);
  reachTitle(client);
  std::string taken;
  bs::App->PushTutorialBack([&] { taken += "tutorial "; });
  // Pushed after the tutorial's handler, yet the first back key goes to the tutorial. This handler
  // gets its turn once PopTutorialBack has run.
  const Token screen = bs::App->PushApplicationBack([&] { taken += "screen "; });
  client.back();
  bs::App->PopTutorialBack();
  client.back();
  EXPECT_EQ(taken, "tutorial screen ");

  const Token paused = bs::App->evPause.subscribe([&] { taken += "paused "; });
  // Clear drops the back handler and the pause subscription although their tokens are still held,
  // so the text stays as it was.
  bs::App->Clear();
  client.back();
  client.pause();
  client.frames(2);
  EXPECT_EQ(taken, "tutorial screen ");
  EXPECT_TRUE(bs::App->GetFont("FOT-Bullheaded"));
  EXPECT_FALSE(bs::App->GetFont("another"));
}

TEST(Game, KeepsTablesAndTheirDatesForEachServer) {
  const auto folder = std::filesystem::temp_directory_path() / ("servers" + std::to_string(::getpid()));
  const auto hasKept = [&](const std::string& server) {
    Driver client([&](Engine& engine) { Game::start(engine, {.server = server}); }, folder);
    client.until([] { return gd::isInitialized; });
    const DateTime date = DateTime::of(2031, 1, 1);
    const std::string copy = gdTable::GetPath("M_Item", false);
    const bool hasCopy = std::filesystem::exists(copy);
    // Reads the stored date and puts the new one in its place in one step. Date and table copy
    // must agree: both kept from an earlier run, or neither.
    EXPECT_EQ(std::exchange(gdUserData::Local().MasterUpdateInfo.update, date) == date, hasCopy);
    gdUserData::Local().SaveMasterUpdate();
    gdTable::Instance()->Find("Item")->SaveBinary(copy);
    return hasCopy;
  };
  // The first round must find nothing for each of the three servers, the second what the first has
  // saved. If two servers shared a place, the later one would find a copy in the first round
  // already.
  for (const bool again : {false, true})
    for (const char* server : {"http://127.0.0.1:1", "", "http://127.0.0.1:2"})
      EXPECT_EQ(hasKept(server), again) << server;
  std::filesystem::remove_all(folder);
}

TEST(Game, SaysInItsWindowWhyItCannotBegin) {
  const auto folder = std::filesystem::temp_directory_path() / ("unusable" + std::to_string(::getpid()));
  // A directory takes the place of world.db, so the game's own server can't use it as its file.
  std::filesystem::create_directories(folder / "server" / "world.db");
  bool started = true;
  {
    Driver client([&](Engine& engine) { started = Game::start(engine); }, folder);
    EXPECT_THAT(client.find("_gui2D/window/reason")->get<Label>()->text(), testing::HasSubstr("world.db"));
    EXPECT_TRUE(client.shows("_gui2D/window/title"));
  }
  EXPECT_FALSE(started);
  Driver client([&](Engine& engine) { started = Game::start(engine); }, "/proc/self");  // has no room at all
  EXPECT_THAT(client.find("_gui2D/window/reason")->get<Label>()->text(),
              testing::HasSubstr("空きがありません"));
  std::filesystem::remove_all(folder);
}

TEST(Game, SharesItsDataWithNoOtherCopy) {
  Driver client(start);
  // With a server named it would not need one of its own, and is refused all the same while the
  // first game runs.
  EXPECT_THROW(Game(Engine::get(), {.server = "http://127.0.0.1:1/"}), std::runtime_error);
}

}  // namespace
