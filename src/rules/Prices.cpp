/*
 * Calculates what growth, feeding and repeated purchases cost, and what experience materials
 * bring. Each function works from the rows and numbers it is given and keeps no state; fractions
 * are dropped on the way to whole numbers.
 */
#include "rules/Prices.h"

#include <cmath>

#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_LvAlcPt.h"

namespace rules {

std::uint32_t pointPrice(const gdTable& tables, int alc_pt_type, int value, int grade) {
  for (const auto& row : tables.LvAlcPt) {
    // Both bounds belong to the range, and the first row that fits decides.
    if (!row.lv_alc_pt_id || row.alc_pt_type != alc_pt_type || value < row.val_lower || value > row.val_upper)
      continue;
    // The grade is the index, so grade 0 costs nothing, like one outside 0 to 5.
    const std::uint32_t prices[] = {0, row.need_pt1, row.need_pt2, row.need_pt3, row.need_pt4, row.need_pt5};
    return grade >= 0 && grade <= 5 ? prices[grade] : 0;
  }
  return 0;
}

std::uint32_t materialExp(const Table::M_ItemRow& item, std::uint32_t num, const Table::M_UnitRow& unit) {
  using Table::eM_ItemBuildType;
  const std::uint32_t exp = item.param * num;
  const bool suits = item.growth_type == eM_ItemBuildType::eBuildType05 ||
                     (item.growth_type < eM_ItemBuildType::eBuildType04 && item.growth_type == unit.atk_attr);
  return suits ? static_cast<std::uint32_t>(exp * 1.2) : exp;
}

std::uint32_t feedingPrice(const Table::M_UnitRow& unit, int lv, std::uint32_t num) {
  const double highest = unit.lv_max + unit.inc_lv_awake * unit.awake_max;
  const double share = highest > 0 ? lv * lv / (highest * highest) : 0;
  // Rounded down per piece, before `num`: level 40 of 80 at rarity 4 is 0.25 * 4 * 500 + 300 =
  // 800, so three pieces cost 2400.
  return (static_cast<std::uint32_t>(std::floor(static_cast<float>(share * unit.rarity * 500))) + 300) * num;
}

std::uint32_t materialExp(const Table::M_ItemRow& item, std::uint32_t num, const Table::M_EquipRow& piece) {
  const bool suits = piece.type < Table::eM_EquipEquipType::eAura && item.growth_type == piece.type;
  return static_cast<std::uint32_t>(static_cast<float>(item.param) * (suits ? 1.2f : 1.0f) *
                                    static_cast<float>(num));
}

std::uint32_t feedingPrice(const Table::M_EquipRow& piece, int lv, std::uint32_t num) {
  return lv * piece.rarity * 50 * num;
}

std::uint64_t stepPrice(const PriceSteps& steps, std::uint8_t price_type, std::uint32_t bought,
                        std::uint32_t count) {
  // The map is sorted, so its last key is the highest step.
  const std::uint64_t last = steps.empty() ? 0 : steps.rbegin()->first;
  if (!last) return 0;
  // What the first `n` purchases cost together, by how often each step comes among them.
  const auto upTo = [&](std::uint64_t n) {
    std::uint64_t sum = 0;
    for (const auto& [step, price] : steps) {
      if (step == 0 || n < step) continue;
      // With steps 1 at 10 and 3 at 30, four purchases cost 10 + 0 + 30 + 10 = 50 when repeating,
      // otherwise 10 + 0 + 30 + 30 = 70.
      sum += price * (price_type == RepeatingSteps ? (n - step) / last + 1 : step == last ? n - step + 1 : 1);
    }
    return sum;
  };
  // Widened before adding, so the sum can't wrap around in 32 bits.
  return upTo(std::uint64_t{bought} + count) - upTo(bought);
}

std::uint16_t nextStep(const PriceSteps& steps, std::uint8_t price_type, std::uint32_t bought) {
  const std::uint32_t last = steps.empty() ? 0 : steps.rbegin()->first;
  if (!last) return 0;
  // With 3 as the last step and 3 bought, repeating leads back to step 1, otherwise it stays at 3.
  return static_cast<std::uint16_t>(
      1 + (price_type == RepeatingSteps ? bought % last : std::min(bought, last - 1)));
}

}  // namespace rules
