/*
 * Tells weapons from other pieces to choose the caption, and fills a page of six values.
 */
#include "game/equipment/detail/PieceValues.h"

#include "game/Screens.h"

namespace PieceValues {

bool IsWeapon(const gdEquipment& piece) {
  return piece.Master() && piece.Master()->type == Table::eM_EquipEquipType::eWeapon;
}

std::string AtkOrDefCaption(const gdEquipment& piece) {
  return gdTable::GetString(IsWeapon(piece) ? Text::EQUIP_LABEL_ATK : Text::EQUIP_LABEL_DEF);
}

// Rows and values go by position, so a page may hold six at most; inc_pow, first in Basic, lands
// in "power".
void ShowSix(Ref<SceneObject> page, Page values, const gdEquipment& piece) {
  constexpr const char* rows[] = {"power", "toughness", "speed", "technique", "sense", "mental"};
  for (int row = 0; const Value value : values)
    page->find(rows[row++])->find("value")->get<Label>()->setText(std::to_string(value(piece)));
}

}  // namespace PieceValues
