#pragma once
#include "app/ClassWide.h"
#include "data/gdSpCard.h"
#include "ui/list/SortValues.h"

// How the lists from which a special card is chosen are sorted and filtered: all alike, until the game ends.
//
//   UIGuildSpecialCardSortDialog::Open([this] { show(UIGuildSpecialCardSortDialog::MakeList(swap)); });
class UIGuildSpecialCardSortDialog {
 public:
  enum eSortMode { NAME, RARE, NUM, LIMIT, TURN };

  static void Open(std::function<void()> changed);
  static SortValues& GetValues() { return _savedata; }

  // The ids of the cards of which the player has a copy left after this swap.
  static std::vector<std::uint16_t> MakeList(gdSpCard::Swap swap);

 private:
  static inline SortValues& _savedata = ClassWide::ofGame(SortValues(NAME));
};
