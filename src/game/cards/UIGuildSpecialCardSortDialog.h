#pragma once
#include "app/ClassWide.h"
#include "data/gdSpCard.h"
#include "ui/list/SortValues.h"

// How the lists to choose a special card from are sorted and filtered: all alike, until another player comes.
//
//   UIGuildSpecialCardSortDialog::Open([this] { show(UIGuildSpecialCardSortDialog::MakeList(swap)); });
class UIGuildSpecialCardSortDialog {
 public:
  enum eSortMode { NAME, RARE, NUM, LIMIT, TURN };

  static void Open(std::function<void()> changed);
  static SortValues& GetValues() { return _savedata; }

  // A mask has a bit for each switch. These turn one of them, ask whether the first idx are off, and turn on
  // just those, unless a check finds that some of them are.
  static std::uint32_t SwitchFlag(std::uint32_t value, int idx) { return value ^ (1u << idx); }
  static bool IsNon(std::uint32_t value, int idx) { return (value & first(idx)) == 0; }
  static std::uint32_t ResetFlag(std::uint32_t value, int idx, bool is_check) {
    return is_check && !IsNon(value, idx) ? value : first(idx);
  }

  // The ids of the cards of which the player has a copy left after this swap.
  static std::vector<std::uint16_t> MakeList(gdSpCard::Swap swap);

 private:
  static std::uint32_t first(int idx) { return static_cast<std::uint32_t>((std::uint64_t{1} << idx) - 1); }

  static inline SortValues& _savedata = ClassWide::ofPlayer(SortValues(NAME));
};
