/*
 * Places developer parts in a running game and checks what they do there. The first two tests
 * write a scene file into the game's data folder, add that folder to the resources and make the
 * scene, in this order, since the scene is looked up by name. The third hangs a part into a window
 * that is already open.
 */
#include <gmock/gmock.h>

#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Files.h"
#include "engine/content/LayoutReader.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/avatars/status/UIAvatarStatus.h"
#include "game/avatars/status/UIAvatarStatusView.h"
#include "server/Call.h"
#include "tests/tools/Playing.h"

TEST(SceneTools, WorkWhereASceneFilePlacesThem) {
  Playing game(Newcomer, View::UIGiftBoxView);
  createFolders(game.dataFolder() / "scenes");
  writeFile(game.dataFolder() / "scenes/tools.xml", std::string_view(R"(<layout>
    <object name="version"><VerGUI/></object>
    <object name="mute"><BremCustom/></object>
    <object name="mouse"><bsTouchEmulatorMouse/></object>
    <label name="behind"><bsDebugSetRenderQueue/></label>
  </layout>)"));
  Resources::get().addFolder(game.dataFolder());
  Resources::get().makeScene("tools");
  // Seven digits, so that the grouping shows: 1234567 becomes 1,234,567.
  gdUserData::Local().UserDataInfo.PublicID = 1234567;
  game.frames(2);
  // The expected text stops before the seconds, which depend on how many frames have passed.
  EXPECT_THAT(game.text("version_line(Clone)"),
              testing::StartsWith("ID.1,234,567 Ver.1.0.0 (2026/01/01 12:00:"));
  EXPECT_EQ(game.find("behind")->get<Label>()->queue(), 1000);

  // The muting object survives the change of scene. It acts on every 30th update only, and any 30
  // updates in a row contain one such, so 30 frames are enough whatever its count is by now.
  game.leave();
  gsSound::SetVolumeBGM(1);
  gsSound::SetVolumeVoice(1);
  game.frames(30);
  for (const int category : {CATEGORY_BGM, CATEGORY_VOICE})
    EXPECT_EQ(bsAudioManager::Instance()->GetCategoryVolume(category), 0) << "in the next scene too";
}

TEST(SceneTools, TheFigureJumpsOnlyFromTheGround) {
  Playing game(Newcomer, View::UIGiftBoxView);
  createFolders(game.dataFolder() / "scenes");
  writeFile(game.dataFolder() / "scenes/yard.xml", std::string_view(R"(<layout><object name="yard">
    <object name="ground" at="0 -5"><touch-area size="100 10"/></object>
    <object name="figure" at="0 3"><JumperMan/></object>
  </object></layout>)"));
  Resources::get().addFolder(game.dataFolder());
  Resources::get().makeScene("yard");
  const auto figure = World::get().find("yard/figure");
  game.frames(60);
  // The ground's top lies at 0 and the figure counts as standing within 0.8 of it, so it stops
  // somewhere between 0 and 0.8.
  EXPECT_NEAR(figure->position().y, 0.4, 0.4) << "it has fallen and stands";

  float highest = 0;
  game.key("Right");
  game.key("Space");
  for (int frame = 0; frame < 90; ++frame) {
    // The second press comes in mid-air and must do nothing. A jump at speed 10 under gravity 9.81
    // rises 100 / 19.62, about 5.1, above where the figure stood; another start in the air would
    // carry it beyond 7.
    frame == 15 ? game.key("Space") : game.frames(1);
    highest = std::max(highest, figure->position().y);
  }
  EXPECT_NEAR(highest, 6, 1);
  EXPECT_LT(figure->position().y, 0.8);
  // Nothing brakes the figure sideways, so one short push keeps it drifting.
  EXPECT_GT(figure->position().x, 0.5);
}

TEST(SceneTools, ShowTheBoardOfTheAvatarInTheStatusWindow) {
  Playing game([](server::Call& call) {
    Veteran(call);
    call.player.u_avatar[0].u_skillblock_position = {{1, 101, 0, 0}};
  });
  UIAvatarStatusView::SetMyAvatar(*gdUserData::Avatar().GetAvatar(1), true);
  game.open(View::UIAvatarStatusView);
  // This reader returns the same layout for whatever name it is asked, so "page" needs no file.
  LayoutReader reader(
      [](auto&) { return R"(<layout><panel depth="5"/><Debug_UIAvatarStatus_AuraMemory/></layout>)"; },
      Parts::get().kinds());
  const auto window = game.find("main_window")->getInParents<UIAvatarStatus>();
  const auto page = window->object()->adopt(reader.read("page"));
  page->setLayerOfTree(window->object()->layer());
  game.tap("page/Panel/block_101");
  EXPECT_EQ(game.text("ui_aura_block_data_dialog/label_00"), "ともしび打ち");
  // Without an avatar the board has to drop the block that was just tapped.
  window->UpdateInfo(nullptr, true);
  EXPECT_FALSE(game.find("page/Panel/block_101"));
}
