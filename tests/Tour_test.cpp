#include <gmock/gmock.h>

#include "engine/touch/PopupList.h"
#include "engine/touch/Toggle.h"
#include "engine/touch/UIButtonEx.h"
#include "tables/gdTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Sight.h"

namespace {

// Those that a finger reaches and nothing listens to. Toggles and lists that drop down take their taps
// themselves.
std::vector<std::string> deadButtons() {
  std::vector<std::string> paths;
  for (const auto& [object, point] : sight::targets())
    if (const auto button = object->get<UIButtonEx>(); button && button->isEnabled() && button->click.empty())
      if (!object->get<Toggle>() && !object->get<PopupList>()) paths.push_back(sight::pathOf(*object));
  return paths;
}

// Each in a scene of its own: what one leaves open does not stand in the way of the next.
void lookAtEveryView(Prepare player, const std::string& who) {
  Playing game(player);
  for (const auto& row : gdTable::Instance()->ViewSettings) {
    // The one is only what the others share; the other leads on by itself, at the end of the first tutorial.
    if (row.key == View::UIResident || row.key == View::UITutorialDownloadView) continue;
    const int view = row.key;
    const std::string name = row.name;
    try {
      game.open(view);
      game.look("views/" + name + "_" + who);
      EXPECT_THAT(deadButtons(), testing::IsEmpty()) << name;
    } catch (const std::exception& error) {
      ADD_FAILURE() << name << ": " << error.what();
    }
    game.errors = game.warnings = {};
    game.leave();
  }
}

TEST(Tour, OfTheNewcomer) { lookAtEveryView(Newcomer, "newcomer"); }
TEST(Tour, OfTheVeteran) { lookAtEveryView(Veteran, "veteran"); }
TEST(Tour, OfThePauper) { lookAtEveryView(Pauper, "pauper"); }

}  // namespace
