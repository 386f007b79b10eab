#pragma once
#include "entities/gdUnit.h"

struct gdAwakeUnit : bsNetResCommonAwakeUnit {};

struct gdUserDataUnit {
  gdRecords<gdUnit, &gdUnit::unit_id> Character;
  std::vector<gdAwakeUnit> AwakeList;  // of the last reply that brought such a list

  const gdUnit* GetUnit(std::uint16_t unit_id) const;
};
