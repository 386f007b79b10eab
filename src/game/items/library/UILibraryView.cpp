// The library: all that can be collected, and which of it the player has met.
#include "data/gdItem.h"
#include "data/gdUserDataUnit.h"
#include "entities/gdBelongings.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/items/library/UILibrary.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/chips/UIInChipDetailView.h"
#include "game/units/status/UIUnitStatusView.h"
#include "protocol/Inventory.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SkillBlock.h"
#include "ui/common/RewardCategory.h"

namespace {

using LibraryIds = std::vector<std::uint16_t>;
using LibraryEntry = UIIconGrid::Entry;

// ---- the rules

const gdTable& libraryTables() { return *gdTable::Instance(); }

// Without `order` the id itself is what the rows are sorted by. The developers' switch is read at
// each call, so a change of it shows when a tab is next filled.
template <class Rows, class Row>
LibraryIds collectibles(const Rows& rows, std::uint16_t Row::*id, std::uint16_t Row::*order = nullptr) {
  return sortedIds(rows, order ? order : id, id,
                   [](const Row& row) { return !row.library_exclusion_flag || UILibrary::debug_all_data; });
}

constexpr int lastItemCategory = 11;

LibraryIds collectibleItems() {
  LibraryIds ids = collectibles(libraryTables().Item, &Table::M_ItemRow::item_id, &Table::M_ItemRow::sort_no);
  // Done after the filter for excluded rows, so even developers don't see categories above the
  // last one.
  std::erase_if(ids, [](auto id) { return libraryTables().Item.Item(id)->category > lastItemCategory; });
  return ids;
}

LibraryEntry withRarity(int kind, const auto& rows, std::uint16_t id) {
  return {.icon = RewardCategory::GetIconResourceId(kind, id), .rarity = rows.Item(id)->rarity};
}

LibraryEntry blockEntry(std::uint16_t id) {
  const auto* row = libraryTables().SkillBlock.Item(id);
  return {.block = row, .rarity = row->rarity};
}

LibraryEntry recipeEntry(std::uint16_t id) {
  return {.icon = libraryTables().Code.Item(id)->icon,
          .caption = gdTable::GetString(Text::ITEM_CATEGORY_CODE)};
}

// The captions lie in a row from `ITEM_CATEGORY_00`, so category 3 takes the text three further
// on. Category 11 has a text of its own, and higher ones have been dropped by `collectibleItems`.
LibraryEntry itemEntry(std::uint16_t id) {
  const auto& row = *libraryTables().Item.Item(id);
  return {.icon = row.icon,
          .caption =
              gdTable::GetString(row.category == lastItemCategory ? Text::ITEM_CATEGORY_NULL
                                                                  : Text::ITEM_CATEGORY_00 + row.category)};
}

// What sets one tab apart. `isHeld` decides whether an id gets its `look` or a hidden entry, and
// also which ids `tap` receives as the list to page through. Plain function pointers suffice, as
// the lambdas below capture nothing, and they let the table be constexpr.
struct LibraryTab {
  LibraryIds (*entries)();
  bool (*isHeld)(std::uint16_t id);
  LibraryEntry (*look)(std::uint16_t id);
  void (*tap)(std::uint16_t id, const LibraryIds& held);
};

// The position is the tab's number: units 0, blocks 1, chips 2, cards 3, equipment 4, recipes 5,
// items 6. Chips and equipment are looked up in a `LibraryList` rather than among the pieces
// owned, so equipment that was sold still counts. An item counts only while its number isn't 0.
constexpr LibraryTab libraryTabs[] = {
    {[] { return collectibles(libraryTables().Unit, &Table::M_UnitRow::unit_id); },
     [](auto id) { return gdUserData::Unit().Character.contains(id); },
     [](auto id) { return withRarity(RewardCategory::RC_Character, libraryTables().Unit, id); },
     [](auto id, auto&) { UIUnitStatusView::Open(gdUnit(*libraryTables().Unit.Item(id)), false); }},

    {[] { return collectibles(libraryTables().SkillBlock, &Table::M_SkillBlockRow::skillblock_id); },
     [](auto id) { return gdUserData::SkillBlock().SkillBlockList().contains(id); }, blockEntry,
     [](auto id, auto&) {
       // The id is set before the change of view, which itself carries none.
       UISkillBlockDetailView::SetMaster(id);
       UIView::Holder()->ChangeView(View::UISkillBlockDetailView);
     }},

    {[] { return collectibles(libraryTables().Inchip, &Table::M_InchipRow::inchip_id); },
     [](auto id) { return std::ranges::count(gdUserData::Inchip().LibraryList, id) != 0; },
     [](auto id) { return withRarity(RewardCategory::RC_Chip, libraryTables().Inchip, id); },
     [](auto id, auto&) {
       UIInChipDetailView::SetMaster(id);
       UIView::Holder()->ChangeView(View::UIInChipDetailView);
     }},

    {[] { return collectibles(libraryTables().SpCard, &Table::M_SpCardRow::spcard_id); },
     [](auto id) { return gdUserData::SpCard().SpCards.contains(id); },
     [](auto id) { return withRarity(RewardCategory::RC_SpecialCard, libraryTables().SpCard, id); },
     [](auto id, auto& held) { UISpCardDialog::Open(*libraryTables().SpCard.Item(id), 0)->SetList(held); }},

    {[] { return collectibles(libraryTables().Equip, &Table::M_EquipRow::equip_id); },
     [](auto id) { return std::ranges::count(gdUserData::Equipment().LibraryList, id) != 0; },
     [](auto id) { return withRarity(RewardCategory::RC_Equip, libraryTables().Equip, id); },
     [](auto id, auto&) { UIEquipmentDetailDialog::OpenId(id); }},

    {[] {
       return collectibles(libraryTables().Code, &Table::M_CodeRow::code_id, &Table::M_CodeRow::sort_no);
     },
     [](auto id) { return gdUserData::Code().Code.contains(id); }, recipeEntry,
     [](auto id, auto& held) { UIItemRecipeDialog::Open(id, 0, held); }},

    {collectibleItems, [](auto id) { return column(gdUserData::Item().Item.find(id), &gdItem::num) != 0; },
     itemEntry, [](auto id, auto& held) { UIItemDetailDialog::Open(id, 0, held); }},
};

// `tab` must be a row of `libraryTabs` or last as long, because the taps keep a reference to it
// after this returns.
std::vector<LibraryEntry> entriesOf(const LibraryTab& tab) {
  std::vector<LibraryEntry> entries;
  for (const std::uint16_t id : tab.entries()) {
    // `look` is called only for what is held; the rest gets neither icon nor rarity.
    LibraryEntry& entry = entries.emplace_back(tab.isHeld(id) ? tab.look(id) : LibraryEntry{.isHide = true});
    entry.tap = [&tab, id] {
      // Worked out at the tap, so the list fits what is held by then. Of the ids 1, 2 and 3 with 2
      // unmet, the dialog gets 1 and 3, and its arrows pass over 2.
      LibraryIds held = tab.entries();
      std::erase_if(held, std::not_fn(tab.isHeld));
      tab.tap(id, held);
    };
  }
  return entries;
}

// ---- what happens

class UILibraryView : public UIIconTabsView {
  Ref<UILibrary> library_;
  // Written when the view is left and read by `OnStart` on the way back; any other entry begins at
  // tab 0.
  int resumePage = 0;
  float resumeScrollPosition = 0;

  void OnStart() override {
    library_ = Show<UILibrary>(Resource::ui_option_lib);
    library_->icons->TakesLongTaps = true;
    library_->Init(
        Text::VIEWCOMMENT_Library, [this](int tab) { library_->icons->Show(entriesOf(libraryTabs[tab])); },
        IsFromTheBackButton() ? resumePage : 0);
    // Coming back restores the place and asks the server nothing. The position is set after
    // `Init`, since it belongs to the tab chosen there.
    if (IsFromTheBackButton())
      library_->icons->SetScrollPosition(resumeScrollPosition);
    else
      run(fetch());
  }

  // The tab is already filled from what is known, and a failed request leaves it so. The selection
  // is read after the wait because the player may have changed tabs meanwhile.
  Task<> fetch() {
    if (co_await netSeqLibraryList::Ask())
      library_->icons->Refresh(entriesOf(libraryTabs[library_->tabs.Selected()]));
  }

  void OnViewChange(int) override {
    // Before `OnStart` has made the panel there is no place to remember.
    if (!library_) return;
    resumePage = library_->tabs.Selected();
    resumeScrollPosition = library_->icons->ScrollPosition();
  }
};
PART(UILibraryView);

}  // namespace

PART(UILibrary);
