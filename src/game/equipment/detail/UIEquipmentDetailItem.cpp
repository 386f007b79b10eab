/*
 * Fills a panel with the icon, name and main values of one piece, using a static table that pairs
 * child paths with getters. Both entry points return before they touch the panel if the piece has
 * no master row, because several getters dereference it unchecked.
 */
#include "game/equipment/detail/UIEquipmentDetailItem.h"

#include "game/Screens.h"
#include "game/equipment/detail/PieceValues.h"
#include "ui/list/ValueRows.h"

UIEquipmentDetailItem::UIEquipmentDetailItem() { _icon.bind(this, ""); }

void UIEquipmentDetailItem::SetValueCode(std::uint16_t equip_id, int lv) {
  const gdEquipment piece = gdEquipment::AtLevel(equip_id, lv);
  if (!piece.Master()) return;
  showValues(piece);
  _icon->SetEquipId(equip_id);
}

// The values come from the piece passed in, but the icon looks its number up in the player's
// store, so a number not held there leaves the icon empty.
void UIEquipmentDetailItem::SetValue(const gdEquipment& piece) {
  if (!piece.Master()) return;
  showValues(piece);
  _icon->SetEquip(piece.equip_no);
}

void UIEquipmentDetailItem::showValues(const gdEquipment& piece) {
  using Piece = const gdEquipment&;
  // Integer text, or a dash for what isn't a weapon: a master turn of 250 shows as 2.
  static const auto ofWeapon = [](Piece piece, std::uint32_t value) {
    return PieceValues::IsWeapon(piece) ? std::to_string(value) : "-";
  };
  static const ValueRows<gdEquipment> rows{
      {"name_value", [](Piece piece) -> std::string { return piece.Master()->name; }},
      {"level/value", &gdEquipment::lv},
      {"level/max_value", [](Piece piece) { return piece.Master()->lv_max; }},
      {"war_potential/value", &gdEquipment::btl_power},
      {"power/value", &gdEquipment::atk},
      {"defence/value", &gdEquipment::def},
      {"turn/value", [](Piece piece) { return ofWeapon(piece, piece.Master()->turn / 100); }},
      {"charge/value", [](Piece piece) { return ofWeapon(piece, piece.charge_mop); }},
      {"effect/value", [](Piece piece) {
         return gdTable::GetString(PieceValues::HasSpecialPower(*piece.Master()) ? Text::EQUIP_SKILL_1
                                                                                 : Text::EQUIP_SKILL_2);
       }}};
  rows.Show(object(), piece);
  object()->find("power")->setActive(PieceValues::IsWeapon(piece));
  object()->find("defence")->setActive(!PieceValues::IsWeapon(piece));
}
