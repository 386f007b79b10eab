/*
 * Opens the dialog over a running game, taps it and compares its labels, found by their object
 * names, with the tables and the player's cards. The fixture's open records each report in told,
 * so a test can see which button closed the dialog, with which card, and that it told so only
 * once.
 */
#include "game/cards/UISpCardDialog.h"

#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "game/items/RewardDialog.h"
#include "tables/gdTable.h"
#include "tests/tools/Playing.h"

using namespace testing;
using Mode = UISpCardDialog::Mode;
using BtnIdx = UISpCardDialog::BtnIdx;

namespace {

const Table::M_SpCardRow& card(int id) { return *gdTable::Instance()->SpCard.Item(id); }

struct CardDialog : Test {
  ::Ref<UISpCardDialog> open(std::uint16_t id, Mode mode) {
    const auto dialog = UISpCardDialog::Open(id, mode, [this](BtnIdx by, int shown) {
      told.push_back({by, shown});
    });
    game.settle();
    return dialog;
  }
  void expectShown(int id) {
    EXPECT_THAT(game.text("spcard_label_00"), StartsWith(std::string(card(id).name)));
  }

  Playing game{Veteran, View::UIGiftBoxView};
  std::vector<std::pair<BtnIdx, int>> told;
};

TEST_F(CardDialog, EachModeHasItsButtonsAndTellsWhichClosedIt) {
  const struct {
    Mode mode;
    const char *picture, *button;
    long buttons;
    BtnIdx tells;
  } cases[] = {{Mode::Use, "use", "btn_dialog_r_use", 2, BtnIdx::Use},
               {Mode::Sell, "sell", "btn_dialog_r_sell", 2, BtnIdx::Sell},
               {Mode::CheckOnly, "check", "btn_dialog_c_close", 1, BtnIdx::Close},
               {Mode::Guild, "guild", "btn_dialog_r_guild", 2, BtnIdx::Equip},
               {Mode::All, "all", "btn_dialog_mini_c_sell", 3, BtnIdx::Sell}};
  // Each mode opens another card, 8 to 12, so a report left from an earlier case could not match.
  // told is emptied with each check.
  for (std::uint16_t id = 8; const auto& one : cases) {
    open(id, one.mode);
    game.look(std::string("cards/dialog_") + one.picture);
    // Counts all active children, so a button left on from another mode would be noticed.
    EXPECT_EQ(std::ranges::count_if(game.find("btn_set")->children(), &SceneObject::isActive), one.buttons);
    EXPECT_FALSE(game.reaches("btn_arrow_01_r"));
    game.tap(one.button);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(Pair(one.tells, id++)));
  }
}

TEST_F(CardDialog, ArrowsGoRoundTheListWithTheCountsOfThePartyThatIsEdited) {
  const auto owned = [](int id) { return gdUserData::SpCard().GetSpCard(id)->num; };
  const auto dialog = open(4, Mode::Use);
  // The swap gives up one copy of card 12 for one of card 4 in the edited party: 4 shows one fewer
  // than owned, 12 one more.
  dialog->SetList({4, 7, 12}, {.saved = 12, .tried = 4});
  game.look("cards/dialog_list");
  EXPECT_EQ(game.text("spcard_value_01"), std::to_string(owned(4) - 1));
  // 4 is the first of the list, so going left leads round to 12.
  game.tap("btn_arrow_01_l");
  game.frames(30);
  expectShown(12);
  EXPECT_EQ(game.text("spcard_value_01"), std::to_string(owned(12) + 1));

  // A second tap during the slide is carried out after it; the back key is dropped.
  game.settles = false;
  // From 12 the two taps go to 4 and then 7. The button is called directly so that the second
  // comes during the slide.
  for (int tap = 0; tap < 2; ++tap) game.find("btn_arrow_01_r")->get<UICommonButton>()->OnTapButton();
  game.back();
  game.frames(60);
  expectShown(7);
  EXPECT_THAT(told, IsEmpty());
  game.back();
  game.settle();
  EXPECT_THAT(told, ElementsAre(Pair(BtnIdx::Close, 7)));
}

TEST_F(CardDialog, ARewardShowsItsOwnCountAndTheLibraryNone) {
  RewardCategory::DialogOpen(RewardCategory::RC_SpecialCard, 3, 42);
  game.settle();
  game.look("cards/dialog_reward");
  expectShown(3);
  EXPECT_EQ(game.text("spcard_value_01"), "42");
  EXPECT_EQ(game.text("spcard_label_01"), gdTable::GetString(Text::ITEM_DIALOG_REWARDMODE));
  game.tap("btn_dialog_c_close");

  // The count of 0 holds for the next card too, so its label stays hidden after paging.
  UISpCardDialog::Open(card(3), 0)->SetList({3, 4});
  game.tap("btn_arrow_01_r");
  game.frames(30);
  expectShown(4);
  EXPECT_FALSE(game.find("spcard_text/spcard_value_01")->isActive());
}

TEST_F(CardDialog, AMissingUseLimitIsADash) {
  const_cast<Table::M_SpCardRow&>(card(3)).use_limit_id = 9999;
  // Puts the id back when the test ends, even after a failed expectation, since the row belongs to
  // the shared table.
  const Token restore([] { const_cast<Table::M_SpCardRow&>(card(3)).use_limit_id = 3; });
  open(3, Mode::CheckOnly)->SetList({3, 4});
  EXPECT_EQ(game.text("spcard_value_03"), "-");
  game.tap("btn_arrow_01_r");
  game.frames(30);
  // The next card has a limit, so the dash must give way to its number.
  EXPECT_EQ(game.text("spcard_value_03"), "3");
}

}  // namespace
