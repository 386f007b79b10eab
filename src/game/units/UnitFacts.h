#pragma once
#include "entities/gdUnit.h"
#include "tables/rows/M_UnitResSet.h"

// What several screens look up about a companion.
//
//   ShowPicture(_icon, column(picturesOf(unit), &Table::M_UnitResSetRow::icon));

const Table::M_UnitResSetRow* picturesOf(const gdUnit& unit);  // null when the tables lack them
std::uint32_t illustOf(const gdUnit& unit);

bool hasNoQel(const Table::M_UnitRow& unit);
std::string qelTypeNameOf(const Table::M_UnitRow& unit);
