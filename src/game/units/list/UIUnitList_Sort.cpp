/*
 * Turns the player's saved choice of sorting and filters into the list of companions to show. The
 * dialog edits the shared _savedata and calls back after a change; Result() then builds a fresh
 * vector from the user data, filtered first and sorted after. Nothing is cached, so a caller has
 * to ask again to see a change.
 */
#include "game/units/list/UIUnitList_Sort.h"

#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/units/UnitFacts.h"
#include "tables/ids/Values.h"
#include "ui/list/UISortDialog.h"

namespace {

using Filter = Table::eM_FilterFilterType;
using Table::M_UnitRow;

bool hasPassiveSkill(const M_UnitRow& master, int awake_cnt) {
  const std::uint32_t sets[] = {master.init_skillset_id, master.aw_skillset_id1, master.aw_skillset_id2,
                                master.aw_skillset_id3, master.aw_skillset_id4};
  // Counts the initial set and one more for each awakening, up to four: with awake_cnt 2 the first
  // three sets are looked at. An id of 0 means no set.
  return std::any_of(sets, sets + 1 + std::min(awake_cnt, 4), [](std::uint32_t id) { return id != 0; });
}

// A companion has to pass all four filters. Support is tested before the attribute, so a supporter
// never shows up under its atk_attr.
bool passes(const SortValues& values, const gdUnit& unit) {
  constexpr int noQel = 0, support = 99;  // what the filters' rows call them
  const M_UnitRow& master = *unit.Master();
  const bool isSupport = master.btl_type == Table::eM_UnitBattleType::eBT_SupportChara;
  return values.CheckFilter(Filter::eUnitRare, master.rarity) &&
         values.CheckFilter(Filter::eUnitQelType, hasNoQel(master) ? noQel : master.qel_type & 0xff) &&
         values.CheckFilter(Filter::eUnitAttribute, isSupport ? support : master.atk_attr) &&
         values.CheckFilter(Filter::ePassiveSkill, hasPassiveSkill(master, unit.awake_cnt));
}

std::int64_t keyOf(const gdUnit& unit, int key) {
  switch (key) {
    case UIUnitList_Sort::Rarity:
      return unit.Master()->rarity;
    case UIUnitList_Sort::Level:
      return unit.lv;
    case UIUnitList_Sort::HP:
      return unit.hp;
    case UIUnitList_Sort::MOP:
      return unit.mop;
    case UIUnitList_Sort::Cost:
      return unit.getCost();
    // Friendly ends here. Date does not, because Result() sorts by it separately.
    default:
      return unit.friendly;
  }
}

}  // namespace

void UIUnitList_Sort::Open(std::function<void()> changed) {
  UISortDialog::Open(Resource::ui_unit_sort, _savedata,
                     {{"select_01/sort_00", Filter::eUnitRare},
                      {"select_01/sort_01", Filter::eUnitQelType},
                      {"select_01/sort_02", Filter::eUnitAttribute},
                      {"select_01/sort_03", Filter::ePassiveSkill}},
                     std::move(changed));
}

std::vector<gdUnit> UIUnitList_Sort::Result() {
  std::vector<gdUnit> units;
  // Companions without a master row are left out first, because passes() and keyOf() read that row
  // unchecked.
  for (const gdUnit& unit : gdUserData::Unit().Character)
    if (unit.Master() && passes(_savedata, unit)) units.push_back(unit);
  if (_savedata.sortType == Date)
    _savedata.Sort(units, &gdUnit::in_date);
  else
    _savedata.Sort(units, [](const gdUnit& unit) { return keyOf(unit, _savedata.sortType); });
  return units;
}
