/*
 * Finds one of the player's units by its id.
 */
#include "data/gdUserDataUnit.h"

const gdUnit* gdUserDataUnit::GetUnit(std::uint16_t unit_id) const {
  return lookUp(Character, unit_id, "キャラID不正");
}
