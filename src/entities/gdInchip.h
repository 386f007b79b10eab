#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Inchip.h"

struct gdBelongings;
struct gdSkillBlockInchipSlot;

// A chip for the slots of skill blocks.
struct gdInchip : bsNetResCommonInchip {
  const Table::M_InchipRow* Master() const;
  std::uint32_t SellPrice() const;
  float ExpPercentage(std::uint32_t add) const;  // how far it has come to the next level, from 0 to 1
  // Where it sits: in the first block that holds it.
  std::optional<gdSkillBlockInchipSlot> EquipSlot(const gdBelongings& of) const;
};

struct gdUserDataInchip {
  gdRecords<gdInchip, &gdInchip::inchip_no> QelInchip;
  std::vector<std::uint16_t> LibraryList;  // kinds that the player ever had
};
