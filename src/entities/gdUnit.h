#pragma once
#include "entities/BasicStatus.h"
#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Unit.h"

// A companion. The player has each kind at most once, so its id is its number.
struct gdUnit : bsNetResCommonUnit {
  gdUnit() = default;
  gdUnit(const bsNetResCommonUnit& record) : bsNetResCommonUnit(record) {}
  explicit gdUnit(const Table::M_UnitRow& row);  // new, of level 1: for those that the player doesn't have

  const Table::M_UnitRow* Master() const;
  BasicStatus basic_status() const { return BasicStatus::of(*this); }

  std::uint32_t getCost() const;
  std::uint32_t getChargeMOP() const;
  std::uint32_t getAtk() const;
  std::uint32_t getDef() const;
  std::uint32_t getResSetID() const;
  float ExpPercentage(std::uint32_t add) const;
  std::string getAtkAttrSpriteName() const;
  static std::string getAtkAttrSpriteName(const Table::M_UnitRow& row);
};
