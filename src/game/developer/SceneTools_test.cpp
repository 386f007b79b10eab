#include <gmock/gmock.h>

#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "engine/ui/Label.h"
#include "tests/Playing.h"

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
  gdUserData::Local().UserDataInfo.PublicID = 1234567;
  game.frames(2);
  EXPECT_THAT(game.text("version_line(Clone)"),
              testing::StartsWith("ID.1,234,567 Ver.1.0.0 (2026/01/01 12:00:"));
  EXPECT_EQ(game.find("behind")->get<Label>()->queue(), 1000);

  game.leave();
  gsSound::SetVolumeBGM(1);
  gsSound::SetVolumeVoice(1);
  game.frames(30);
  for (const int category : {CATEGORY_BGM, CATEGORY_VOICE})
    EXPECT_EQ(bsAudioManager::Instance()->GetCategoryVolume(category), 0) << "in the next scene too";
}
