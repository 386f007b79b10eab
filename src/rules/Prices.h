#pragma once
#include <cstdint>

#include "tables/rows/M_Item.h"
#include "tables/rows/M_Unit.h"

class gdTable;
namespace Table {
struct M_EquipRow;
}

namespace rules {

// Growth points for the step that brings a value to `value`. The grade is what the avatar is good at
// (eM_AvatarQelTypePointType); the six basic values always have eNormal.
std::uint32_t pointPrice(const gdTable& tables, int alc_pt_type, int value, int grade);

// What `num` pieces of a material bring a companion, and what it costs to feed it `num` pieces of any.
std::uint32_t materialExp(const Table::M_ItemRow& item, std::uint32_t num, const Table::M_UnitRow& unit);
std::uint32_t feedingPrice(const Table::M_UnitRow& unit, int lv, std::uint32_t num);

// The same for a piece of equipment.
std::uint32_t materialExp(const Table::M_ItemRow& item, std::uint32_t num, const Table::M_EquipRow& piece);
std::uint32_t feedingPrice(const Table::M_EquipRow& piece, int lv, std::uint32_t num);

}  // namespace rules
