/*
 * Joins a piece of equipment to its table rows by id and looks pieces up by number. A missing row
 * passes through column as id 0, so the lookups chain without null checks.
 */
#include "entities/gdEquipment.h"

#include "rules/Growth.h"
#include "tables/gdTable.h"

const Table::M_EquipRow* gdEquipment::Master() const { return gdTable::Instance()->Equip.Item(equip_id); }

const Table::M_EquipResSetRow* gdEquipment::ResourseSet() const {
  return gdTable::Instance()->EquipResSet.Item(column(Master(), &Table::M_EquipRow::avatar_res));
}

const Table::M_SkillSetRow* gdEquipment::SkillSet() const {
  const auto skillset_id = column(Master(), &Table::M_EquipRow::skillset_id);
  // The first match wins; id 0 stands for no set and matches nothing.
  for (const auto& row : gdTable::Instance()->SkillSet)
    if (skillset_id && row.skillset_id == skillset_id) return &row;
  return nullptr;
}

gdEquipment gdEquipment::AtLevel(std::uint16_t equip_id, int lv) {
  const gdTable& tables = *gdTable::Instance();
  return tables.Equip.Item(equip_id) ? gdEquipment{rules::newEquipment(tables, equip_id, lv)} : gdEquipment();
}

const gdEquipment* gdUserDataEquipment::GetEquipment(std::uint64_t equip_no) const {
  // 0 is an empty place and gives null without a warning.
  return equip_no ? lookUp(Equipment, equip_no, "装備key不正") : nullptr;
}
