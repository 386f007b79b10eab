/*
 * Looks up a unit's pictures and the name of its qel type in the tables; a unit without a master
 * row has no picture row, and both types that stand for none share one text.
 */
#include "game/units/UnitFacts.h"

#include "entities/gdAvatar.h"
#include "game/Screens.h"
#include "tables/ids/Values.h"

const Table::M_UnitResSetRow* picturesOf(const gdUnit& unit) {
  return unit.Master() ? gdTable::Instance()->UnitResSet.Item(unit.Master()->unit_res_id) : nullptr;
}

std::uint32_t illustOf(const gdUnit& unit) {
  return column(picturesOf(unit), &Table::M_UnitResSetRow::illust);
}

bool hasNoQel(const Table::M_UnitRow& unit) {
  return unit.qel_type == Table::eID_QelType::Unknown || unit.qel_type == Table::eID_QelType::NoLearm;
}

std::string qelTypeNameOf(const Table::M_UnitRow& unit) {
  return hasNoQel(unit) ? gdTable::GetString(Text::UNIT_QEL_NON)
                        : gdQelType::GetAvatarQelTypeName(unit.qel_type);
}
