/*
 * Keeps one set of sorting and filter values for the lists of special cards: Open lets the player
 * change it, and MakeList applies it to the cards in hand. Both use the same two filter types, so
 * a new kind of switch needs a place in the dialog and a test in the list.
 */
#include "game/cards/UIGuildSpecialCardSortDialog.h"

#include "engine/touch/PopupList.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "ui/list/UISortDialog.h"

namespace {

using Filter = Table::eM_FilterFilterType;

// Cards have the rarity switches of equipment.
constexpr int rarities = Filter::eEquipRare, commands = Filter::eCommandType;

// Unlike in other lists, a value without a switch passes only while none is on.
bool passes(const SortValues& values, int type, std::uint32_t value) {
  // A copy, so that dropping the switches that are off leaves the saved ones alone. With 2 and 3
  // on, a value of 200 fails; with none on, it passes.
  auto on = values.Switches(type);
  std::erase_if(on, [](auto& one) { return !one.isOn; });
  return on.empty() || std::ranges::count(on, value, &SortValues::Switch::filter);
}

// Plain attacks go with the attacking skills.
std::uint32_t commandOf(const Table::M_SpCardRow& card) {
  return card.disp_cmd_type == 1 ? 2 : card.disp_cmd_type;
}

}  // namespace

void UIGuildSpecialCardSortDialog::Open(std::function<void()> changed) {
  const auto dialog = UISortDialog::Open(Resource::ui_dialog_card_sort, _savedata,
                                         {{"select_00/sort_00", rarities}, {"select_00/sort_01", commands}},
                                         std::move(changed));
  dialog->object()->find("btn_pull_00")->get<PopupList>()->changed.subscribe(dialog, [](PopupList&) {
    gsSound::PlaySE(SE::SE_OK);
  });
}

std::vector<std::uint16_t> UIGuildSpecialCardSortDialog::MakeList(gdSpCard::Swap swap) {
  std::vector<const gdSpCard*> cards;
  // The row comes first, since the filters and the sorting below read it without asking again.
  for (const gdSpCard& card : gdUserData::SpCard().SpCards)
    if (const auto* row = card.Master(); row && card.Num(swap) > 0 &&
                                         passes(_savedata, rarities, row->rarity) &&
                                         passes(_savedata, commands, commandOf(*row)))
      cards.push_back(&card);

  const auto number = [&](const gdSpCard* card) -> std::uint32_t {
    const auto& row = *card->Master();
    switch (_savedata.sortType) {
      case RARE:
        return row.rarity;
      case NUM:
        return card->Num(swap);
      case LIMIT:
        // Cards without a known limit count as 0 and so lead an ascending list.
        return useLimitOf(row).value_or(0);
      default:
        return row.turn;
    }
  };
  const auto name = [](const gdSpCard* card) { return std::string(card->Master()->name); };
  // Names are sorted apart because they are text, while the other keys are numbers.
  if (_savedata.sortType == NAME)
    _savedata.Sort(cards, name, SortValues::Equal::Kept);
  else
    _savedata.Sort(cards, number, SortValues::Equal::Kept);

  std::vector<std::uint16_t> ids;
  for (const gdSpCard* card : cards) ids.push_back(card->spcard_id);
  return ids;
}
