#include <gmock/gmock.h>

#include "tables/gdTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tests/Playing.h"

namespace {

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
