/*
 * Filters and orders the player's chips for the lists that show them. Open() lets the dialog
 * change _savedata, and Result() reads the same values, so a list has to call Result() again to
 * follow a change. The filter runs first, and only the chips that pass are sorted.
 */
#include "game/skillblocks/chips/UIInChipList_Sort.h"

#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "tables/ids/Values.h"
#include "ui/list/UISortDialog.h"

namespace {

using ChipFilter = Table::eM_FilterFilterType;

bool chipPasses(const SortValues& values, const gdInchip& chip) {
  return values.CheckFilter(ChipFilter::eInchipRare, ChipFacts::rarity(chip)) &&
         values.CheckFilter(ChipFilter::eInchipRank, chip.get_rank & 0xff) &&
         values.CheckFilter(ChipFilter::eInchipType, ChipFacts::type(chip) & 0xff);
}

std::int64_t chipKey(const gdInchip& chip, int key) {
  switch (key) {
    case UIInChipList_Sort::Rarity:
      return ChipFacts::rarity(chip);
    case UIInChipList_Sort::Level:
      return chip.lv;
    case UIInChipList_Sort::Rank:
      return chip.get_rank;
    case UIInChipList_Sort::Turn:
      return chip.turn;
    case UIInChipList_Sort::Cost:
      return chip.need_mop;
    case UIInChipList_Sort::Power:
      return chip.btl_power;
    // Date ends up here. Name does not, as Result() sorts it by text before a numeric key is asked
    // for.
    default:
      return chip.in_date.ticks;
  }
}

}  // namespace

void UIInChipList_Sort::Open(std::function<void()> changed) {
  UISortDialog::Open(Resource::ui_aura_inchip_sort, _savedata,
                     {{"scrollview/grid/select_00/sort_00", ChipFilter::eInchipRare},
                      {"scrollview/grid/select_00/sort_01", ChipFilter::eInchipRank},
                      {"scrollview/grid/select_01/sort_00", ChipFilter::eInchipType}},
                     std::move(changed));
}

std::vector<std::uint64_t> UIInChipList_Sort::Result() {
  // Pointers into the player's own list, used only within this call; callers get numbers, which
  // they look up anew.
  std::vector<const gdInchip*> chips;
  for (const gdInchip& chip : gdUserData::Inchip().QelInchip)
    if (chip.Master() && chipPasses(_savedata, chip)) chips.push_back(&chip);
  if (_savedata.sortType == Name)
    _savedata.Sort(
        chips, [](const gdInchip* chip) { return ChipFacts::name(*chip); }, SortValues::Equal::Kept);
  else
    _savedata.Sort(chips, [](const gdInchip* chip) { return chipKey(*chip, _savedata.sortType); });

  std::vector<std::uint64_t> numbers;
  for (const gdInchip* chip : chips) numbers.push_back(chip->inchip_no);
  return numbers;
}
