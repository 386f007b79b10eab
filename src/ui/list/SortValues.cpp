#include "ui/list/SortValues.h"

#include "tables/gdTable.h"
#include "tables/rows/M_Filter.h"
#include "ui/common/cmnUtilities.h"

namespace {

const Table::M_FilterRow* offered(std::uint16_t id) {
  const auto* row = gdTable::Instance()->Filter.Item(id);
  return row && cmnUtilities::IsHoldingPeriodDate(row->op_date, row->ed_date) ? row : nullptr;
}

}  // namespace

std::vector<SortValues::Switch> SortValues::Switches(int type) const {
  std::vector<Switch> all;
  for (const auto& [id, isOn] : values)
    if (const auto* row = offered(id); row && row->type == type) all.push_back({row->filter, isOn});
  return all;
}

bool SortValues::CheckFilter(int type, std::uint32_t value) const {
  const auto all = Switches(type);
  const auto rejects = [&](const Switch& one) { return !one.isOn && one.filter == value; };
  return std::ranges::none_of(all, &Switch::isOn) || std::ranges::none_of(all, rejects);
}

bool SortValues::IsFiltered() const {
  return std::ranges::any_of(values, [](const auto& one) { return one.second && offered(one.first); });
}
