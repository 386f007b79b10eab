#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/content/Parts.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/root/Game.h"

TEST(SceneTools, WorkWhereTheyArePlaced) {
  Driver client([](Engine& engine) { Game::start(engine); });
  client.until([] { return World::get().sceneName() == "title"; });
  gdUserData::Local().UserDataInfo.PublicID = 1234567;
  const auto place = SceneObject::create("tools");
  const auto widget = place->add<Label>();
  for (const char* part : {"VerGUI", "BremCustom", "bsDebugSetRenderQueue"}) Parts::get().attach(part, place);
  client.frames(2);
  EXPECT_THAT(client.find("version_line(Clone)/text")->get<Label>()->text(),
              testing::StartsWith("ID.1,234,567 Ver.1.0.0 (2026/01/01 12:00:"));
  EXPECT_EQ(widget->queue(), 1000);
}
