/*
 * Answers for a unit out of its master row, which is looked up by unit_id at each call and not
 * kept. The plain getters read one column of that row each, while the sprite name is chosen from
 * two.
 */
#include "entities/gdUnit.h"

#include "entities/LevelProgress.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"

using UnitRow = Table::M_UnitRow;

gdUnit::gdUnit(const UnitRow& row) : bsNetResCommonUnit(rules::newUnit(*gdTable::Instance(), row.unit_id)) {}

const UnitRow* gdUnit::Master() const { return gdTable::Instance()->Unit.Item(unit_id); }
std::uint32_t gdUnit::getCost() const { return column(Master(), &UnitRow::cost); }
std::uint32_t gdUnit::getChargeMOP() const { return column(Master(), &UnitRow::charge_mop); }
std::uint32_t gdUnit::getAtk() const { return column(Master(), &UnitRow::atk); }
std::uint32_t gdUnit::getDef() const { return column(Master(), &UnitRow::def); }
std::uint32_t gdUnit::getResSetID() const { return column(Master(), &UnitRow::unit_res_id); }

// The sum is made in 64 bits, so a large add can't wrap round.
float gdUnit::ExpPercentage(std::uint32_t add) const {
  return levelProgress(column(Master(), &UnitRow::lv_type), lv, std::uint64_t{exp} + add);
}

std::string gdUnit::getAtkAttrSpriteName() const {
  const UnitRow* row = Master();
  return row ? getAtkAttrSpriteName(*row) : "";
}

// The battle type goes before the attribute: a support unit gets cmn_ic_class_s even if its
// atk_attr is eRock.
std::string gdUnit::getAtkAttrSpriteName(const UnitRow& row) {
  if (row.btl_type == Table::eM_UnitBattleType::eBT_SupportChara) return "cmn_ic_class_s";
  switch (row.atk_attr) {
    case Table::eM_UnitAtkAttr::eRock:
      return "cmn_ic_class_g";
    case Table::eM_UnitAtkAttr::eScissors:
      return "cmn_ic_class_c";
    case Table::eM_UnitAtkAttr::ePaper:
      return "cmn_ic_class_p";
    default:
      return "cmn_ic_class_n";
  }
}
