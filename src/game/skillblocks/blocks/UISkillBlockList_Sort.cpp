/*
 * Filters and sorts the player's skill blocks by one set of saved values and opens the dialog that
 * edits them. Result first collects the ids of the blocks that pass every filter, then sorts these
 * ids by a key read from each block. Open hands the same values to the dialog, so the next call of
 * Result sees the player's choice; the caller's callback is the place to ask for it again. Two of
 * the dialog's groups are coupled, so that they can't contradict each other by a tap.
 */
#include "game/skillblocks/blocks/UISkillBlockList_Sort.h"

#include "game/Screens.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "rules/AuraBoard.h"
#include "ui/list/UISortDialog.h"

namespace {

using BlockFilter = Table::eM_FilterFilterType;

// Switch 0 stands for blocks that need nothing. A block passes by any one of its needs.
bool passesQelFilter(const std::vector<SortValues::Switch>& switches, const QelStatus& need) {
  // All on and all off both mean no filter. An empty list passes here too, without switches[0]
  // being read.
  if (std::ranges::all_of(switches, [&](auto& one) { return one.isOn == switches[0].isOn; })) return true;
  return std::ranges::any_of(switches, [&](auto& one) {
    // A filter number beyond the known kinds matches nothing, which also keeps the index below in
    // range: filter 1 reads QelKinds[0], and the highest one allowed reads the last entry.
    if (!one.isOn || one.filter > std::size(BlockFacts::QelKinds)) return false;
    return one.filter == 0 ? need == QelStatus() : need.*BlockFacts::QelKinds[one.filter - 1] != 0;
  });
}

bool passesBlockFilters(const SortValues& values, const gdSkillBlock& block) {
  using Shape = Table::M_SkillBlockShapeRow;
  // The two types of size are named the other way round.
  return values.CheckFilter(BlockFilter::eBlockType, column(block.Master(), &Table::M_SkillBlockRow::type)) &&
         values.CheckFilter(BlockFilter::eCommandType, BlockFacts::CommandType(block)) &&
         values.CheckFilter(BlockFilter::eBlockRare, BlockFacts::Rarity(block)) &&
         values.CheckFilter(BlockFilter::eBlockHeight, column(block.Shape(), &Shape::width)) &&
         values.CheckFilter(BlockFilter::eBlockWidth, column(block.Shape(), &Shape::height)) &&
         passesQelFilter(values.Switches(BlockFilter::eBlockNeedQelType), BlockFacts::Need(block));
}

// Only active blocks have a command, so choosing a command chooses them, and leaving them drops the commands.
void coupleCommandsToActives(Ref<UISortDialog> dialog) {
  constexpr auto active = Table::eM_SkillBlockBlockType::eBlockType_Active;
  // The handlers below keep copies of these lists, as they run long after this function has
  // returned.
  const auto types = dialog->Switches(BlockFilter::eBlockType),
             commands = dialog->Switches(BlockFilter::eCommandType);
  for (const auto& command : commands)
    command.toggle->changed.subscribe(dialog.get(), [types](bool isOn) {
      // Only switching a command on matters. It turns the active type on and the other types off;
      // neither change makes the handler below clear the commands again.
      if (isOn)
        for (const auto& [row, toggle] : types) toggle->setValue(row->filter == active);
    });
  for (const auto& type : types)
    type.toggle->changed.subscribe(dialog.get(),
                                   [commands, isActive = type.data->filter == active](bool isOn) {
                                     // True when the active type goes off or another type goes on.
                                     // Active going on, or another type going off, leaves the
                                     // commands alone.
                                     if (isOn != isActive)
                                       for (const auto& command : commands) command.toggle->setValue(false);
                                   });
}

}  // namespace

std::vector<AuraItem> UISkillBlockList_Sort::Result() {
  std::vector<AuraItem> ids;
  for (const gdSkillBlock& block : gdUserData::SkillBlock().SkillBlockList())
    if (passesBlockFilters(_savedata, block)) ids.push_back(block.skillblock_id);

  // The key may be a function or a pointer to a member, as std::invoke takes either. Each id was
  // just read from the player's list, so Owned finds its block.
  const auto by = [&](auto key) {
    const auto keyOf = [&](AuraItem id) { return std::invoke(key, *BlockFacts::Owned(id)); };
    _savedata.Sort(ids, keyOf, SortValues::Equal::Kept);
    return ids;
  };
  switch (_savedata.sortType) {
    case Name:
      // The reading is appended, so it decides between blocks of the same name.
      return by([](auto& block) { return block.name + block.name_kana; });
    case Rarity:
      return by(BlockFacts::Rarity);
    case Level:
      return by(&gdSkillBlock::lv);
    case Power:
      return by(&gdSkillBlock::btl_power);
    case Cost:
      return by(&gdSkillBlock::need_mop);
    case Turn:
      return by(&gdSkillBlock::turn);
    case Size:
      // Size is the number of cells that the shape covers, not its width times its height.
      return by([](auto& block) { return rules::BlockShape(block.Shape()).cells().size(); });
    default:
      // Date ends here, and so does any value that is no key.
      return by(&gdSkillBlock::in_date);
  }
}

void UISkillBlockList_Sort::Open(std::function<void()> changed) {
  const auto dialog =
      UISortDialog::Open(Resource::ui_aura_block_sort, _savedata,
                         {{"scrollview/grid/select_00/sort_00", BlockFilter::eBlockType},
                          {"scrollview/grid/select_00/sort_01", BlockFilter::eCommandType},
                          {"scrollview/grid/select_00/sort_02", BlockFilter::eBlockNeedQelType},
                          {"scrollview/grid/select_01/sort_00", BlockFilter::eBlockRare},
                          {"scrollview/grid/select_01/sort_01", BlockFilter::eBlockHeight},
                          {"scrollview/grid/select_01/sort_02", BlockFilter::eBlockWidth}},
                         std::move(changed));
  dialog->object()->setName("ui_aura_block_sort");
  // Needs the finished dialog, because it subscribes to the toggles that exist in it.
  coupleCommandsToActives(dialog);
}
