#pragma once
#include "entities/BasicStatus.h"
#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_SkillSet.h"

struct gdEquipIndex {
  static constexpr int eWeapon = 0, eHead = 1, eBody = 2, eAccessory1 = 3, eAccessory2 = 4, MAX = 5;
};

// A piece of equipment.
struct gdEquipment : bsNetResCommonEquipment {
  // Null when there is no such row, as for the rows of all records.
  const Table::M_EquipRow* Master() const;
  const Table::M_EquipResSetRow* ResourseSet() const;
  const Table::M_SkillSetRow* SkillSet() const;

  BasicStatus inc_basic_status() const { return BasicStatus::ofIncrements(*this); }
  QelStatus inc_qel_level() const { return QelStatus::ofIncrements(*this); }

  // What a piece of this kind has at a level, as the details of recipes and rewards show it.
  static gdEquipment AtLevel(std::uint16_t equip_id, int lv);
};

// The pieces that somebody has.
struct gdUserDataEquipment {
  gdRecords<gdEquipment, &gdEquipment::equip_no> Equipment;
  std::vector<std::uint16_t> LibraryList;  // kinds that the player ever had

  const gdEquipment* GetEquipment(std::uint64_t equip_no) const;  // null for 0 and for what isn't held
};
