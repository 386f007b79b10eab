#pragma once
#include "app/scene/bsScene.h"
#include "engine/task/Task.h"

// The steps from the title into the game, each with its dialogs and requests. titleMain.cpp puts them in
// order. After a "false" the player has cancelled or has been told of the error.
namespace title {

Task<> sendBackupId();         // with every request from here on; the device may ask for a permission first
Task<bool> NetworkProgEnum();  // logs in, as a new player if need be, and loads the player's data
Task<bool> InheritanceProc();  // takes a player over from another device
Task<> AssetDownload();        // brings art and sound up to date

// What becomes of a battle that was cut off. With BATTLE it is prepared, and all that it shows is on the
// device.
struct Resumed {
  bsScene::ID scene;
  bool isAtOnce = false;  // without a fade
};
Task<Resumed> NextSceneSuspendBattle();

// One of the two large downloads: the missing bundles with one of these bits of eM_AssetbundleAttr, and those
// that hold these resources. It ends when all of them are there.
Task<> AssetBundleDownload(std::uint8_t attr, std::vector<std::uint32_t> allow = {});

}  // namespace title
