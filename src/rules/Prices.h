#pragma once
#include <cstdint>
#include <map>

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

// What `count` more of an offer cost somebody who has bought `bought`. The n-th purchase has the price of
// step n, or none when that step is missing. After the last step its price holds, or with `RepeatingSteps`
// the first comes again.
using PriceSteps = std::map<std::uint16_t, std::uint16_t>;
inline constexpr std::uint8_t RepeatingSteps = 1;
std::uint64_t stepPrice(const PriceSteps& steps, std::uint8_t price_type, std::uint32_t bought,
                        std::uint32_t count = 1);
std::uint16_t nextStep(const PriceSteps& steps, std::uint8_t price_type,
                       std::uint32_t bought);  // 0: no steps

}  // namespace rules
