#pragma once
#include "game/equipment/detail/UIEquipmentIcons.h"

// What a kind of piece is at a level, or one of the player's, on UI/piece_item: its icon, its name and its
// main values.
class UIEquipmentDetailItem : public UIBase {
 public:
  using Inert = UIEquipmentDetailItem;
  UIEquipmentDetailItem();

  void SetValueCode(std::uint16_t equip_id, int lv);
  void SetValue(const gdEquipment& piece);  // the player's, with the marks of its icon

 private:
  void showValues(const gdEquipment& piece);

  Add<UIEquipmentIcons> _icon;
};
