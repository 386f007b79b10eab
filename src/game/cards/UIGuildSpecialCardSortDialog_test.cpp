/*
 * Checks the order and the filters of MakeList with three kinds of cards, then the mask helpers.
 * Values and table rows are changed in place, so later expectations build on earlier changes.
 */
#include "game/cards/UIGuildSpecialCardSortDialog.h"

#include <gmock/gmock.h>

#include "server/Call.h"
#include "tables/gdTable.h"
#include "tests/tools/Playing.h"

namespace {

using Cards = UIGuildSpecialCardSortDialog;
using testing::ElementsAre;

// Gives the row in the table itself, so a change shows in the next list.
Table::M_SpCardRow& rowOf(int id) {
  return const_cast<Table::M_SpCardRow&>(*gdTable::Instance()->SpCard.Item(id));
}

TEST(CardList, IsSortedByEachKeyAndToleratesOddRows) {
  Playing game([](server::Call& call) {
    Newcomer(call);
    call.player.u_spcard = {{1, 5}, {4, 9}, {7, 5}};
  });
  const auto by = [](int key, bool isAsc) {
    Cards::GetValues().sortType = key, Cards::GetValues().isAsc = isAsc;
    return Cards::MakeList({0, 0});
  };
  EXPECT_THAT(by(Cards::NAME, false), ElementsAre(1, 7, 4));
  EXPECT_THAT(by(Cards::RARE, true), ElementsAre(1, 7, 4));
  EXPECT_THAT(by(Cards::NUM, false), ElementsAre(4, 1, 7)) << "equal ones keep their order";
  EXPECT_THAT(by(Cards::TURN, true), ElementsAre(7, 1, 4));
  EXPECT_THAT(by(Cards::LIMIT, true), ElementsAre(4, 7, 1));

  // No limit has this id, so card 1 counts as 0 and moves from last to first.
  rowOf(1).use_limit_id = 999;
  rowOf(7).disp_cmd_type = 200;
  EXPECT_THAT(by(Cards::LIMIT, true), ElementsAre(1, 4, 7));
  // Card 7's command has no switch, so it drops out once others are on.
  for (std::uint16_t command = 51; command <= 55; ++command) Cards::GetValues().values[command] = true;
  EXPECT_THAT(by(Cards::LIMIT, true), ElementsAre(1, 4));
}

TEST(CardList, TurnsOnTheFirstSwitchesOfAMask) {
  EXPECT_EQ(Cards::ResetFlag(0b1000, 3, false), 0b111u);
  EXPECT_EQ(Cards::ResetFlag(0b1000, 3, true), 0b111u) << "the check finds none of them";
  EXPECT_EQ(Cards::ResetFlag(0b1100, 3, true), 0b1100u);
  // The mask is computed in 64 bits, because shifting a 32-bit value by 32 is undefined.
  EXPECT_EQ(Cards::ResetFlag(0, 32, true), 0xFFFF'FFFFu);
}

}  // namespace
