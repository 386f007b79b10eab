#include "game/root/Game.h"

#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "net/bsNetworkManager.h"

namespace {

void start(Engine& engine) { Game::start(engine); }

void reachTitle(Driver& client) {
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
  screen.Indicator(true);
  client.frames(30);
  bool tapped = false;
  screen.Ask("エラー", "もう一度？", "OK", [&](bool answer) { tapped = answer; });
  client.frames(30);
  client.tap("DialogHolder/…/btn_dialog_c");
  EXPECT_TRUE(tapped);
}

TEST(Game, SharesItsDataWithNoOtherCopy) {
  Driver client(start);
  EXPECT_THROW(Game(Engine::get(), {.server = "http://127.0.0.1:1/"}), std::runtime_error);
}

}  // namespace
