/*
 * Runs the game until the title is the current scene, gives it thirty frames more and saves a
 * picture of it.
 */
#include "app/root/Game.h"

#include <gmock/gmock.h>

#include "app/bsSceneManager.h"
#include "engine/run/Driver.h"

namespace {

void start(Engine& engine) { Game::start(engine); }

TEST(Game, StartsWithItsTitle) {
  Driver client(start);
  client.until([] { return bsSceneManager::Instance() && bsSceneManager::Instance()->Current == bsScene::TITLE; });
  client.frames(30);
  client.save("/tmp/title.png");
}

}  // namespace
