/*
 * Tests the random player from both sides: whole runs from a few seeds, and runs in a game where
 * one thing has been broken beforehand. The second kind must end in an exception that names both
 * the breakage and the seed.
 */
#include "tests/tools/RandomPlayer.h"

#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "engine/base/Workers.h"
#include "net/netSeq.h"
#include "protocol/Inventory.h"
#include "ui/dialog/UIDialogHolder.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;

TEST(RandomPlayer, FindsNothingInAShortRun) {
  const Workers workers;  // as every player has them
  for (const int seed : {1, 2, 6}) {
    Playing game = RandomPlayer::gameOf(seed);
    RandomPlayer player(game, seed);
    // Each seed plays 150 steps at least. Seed 6 goes on until a fault is tallied or 20,000 frames
    // have passed, so the loop ends either way.
    do player.play(150);
    while (seed == 6 && player.tally().faults == 0 && player.tally().frames < 20'000);  // workers shift them
    EXPECT_EQ(player.tally().faults > 0, seed == 6);
  }
}

TEST(RandomPlayer, TellsOfWhatIsBroken) {
  const std::pair<const char*, std::function<void(Playing&)>> cases[] = {
      {"broken tab",
       [](Playing& game) {
         // Every button in the view now logs an error, so whichever is tapped first has to end the
         // run.
         for (const auto& button : game.find("ui_gift_box(Clone)")->getAllInChildren<UICommonButton>())
           button->SetCallback([] { Log::error("broken tab"); });
       }},
      {"status 400 for api/item/sale.json",
       [](Playing&) {
         netSeqItemSale({101, 999}, nullptr);
       }},
      {"nothing has led on", [](Playing&) { UIDialogHolder::Instance()->SetInvalidTap(true); }},
      // Not the companion among the gifts, whom a reply would bring back.
      {"differs from a fresh load", [](Playing&) { gdUserData::Unit().Character.erase(2); }},
  };
  for (const auto& [told, breakIt] : cases) {
    Playing game(Newcomer, View::UIGiftBoxView);
    // An empty handler takes the back presses for as long as the token lives. With the two buttons
    // below switched off, the player stays in the view where the fault is.
    const Token noWayBack = bs::App->PushApplicationBack({});
    for (const char* wayOut : {"btn_back", "btn_menu"}) game.find(wayOut)->setActive(false);
    breakIt(game);
    // 400 steps leave room for the slower findings: the store is compared only every 100 steps,
    // and a dead screen is given up after a simulated minute.
    EXPECT_THAT([&] { RandomPlayer(game, 5).play(400); },
                testing::ThrowsMessage<std::runtime_error>(AllOf(HasSubstr(told), HasSubstr("seed 5"))));
  }
}

}  // namespace
