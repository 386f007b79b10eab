/*
 * Answers questions about a unit by joining the player's record with the master row of its
 * unit_id. The getters look up the row on each call and read one column of it, so nothing has to
 * be refreshed when the record changes.
 */
#include "data/gdUnit.h"

#include "data/LevelProgress.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"

using Row = Table::M_UnitRow;

// The record comes from the rules here and not from a server reply.
gdUnit::gdUnit(const Row& row) : bsNetResCommonUnit(rules::newUnit(*gdTable::Instance(), row.unit_id)) {}

const Row* gdUnit::Master() const { return gdTable::Instance()->Unit.Item(unit_id); }
std::uint32_t gdUnit::getCost() const { return column(Master(), &Row::cost); }
std::uint32_t gdUnit::getChargeMOP() const { return column(Master(), &Row::charge_mop); }
int gdUnit::getBtlType() const { return column(Master(), &Row::btl_type); }
std::uint32_t gdUnit::getAtk() const { return column(Master(), &Row::atk); }
std::uint32_t gdUnit::getDef() const { return column(Master(), &Row::def); }
int gdUnit::getAttribute1() const { return column(Master(), &Row::attr1); }
int gdUnit::getAttribute2() const { return column(Master(), &Row::attr2); }
int gdUnit::getAttribute3() const { return column(Master(), &Row::attr3); }
int gdUnit::getAtkAttr() const { return column(Master(), &Row::atk_attr); }
std::uint32_t gdUnit::getResSetID() const { return column(Master(), &Row::unit_res_id); }

float gdUnit::ExpPercentage(std::uint32_t add) const {
  // Added in 64 bits, as the sum could wrap in 32: 4294967295 + 1 would become 0. The stored exp
  // doesn't change.
  return levelProgress(column(Master(), &Row::lv_type), lv, std::uint64_t{exp} + add);
}

std::string gdUnit::getAtkAttrSpriteName() const {
  const Row* row = Master();
  // Without a master row the name is empty.
  return row ? getAtkAttrSpriteName(*row) : "";
}

std::string gdUnit::getAtkAttrSpriteName(const Row& row) {
  // Comes before the switch, since support units get this icon whatever their attack attribute is.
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

const gdUnit* gdUserDataUnit::GetUnit(std::uint16_t unit_id) const {
  return lookUp(Character, unit_id, "キャラID不正");
}
