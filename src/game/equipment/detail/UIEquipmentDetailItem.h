#pragma once
#include "game/equipment/detail/UIEquipmentIcons.h"

// What a kind of piece is at a level, on UI/piece_item: its icon, its name and its main values.
class UIEquipmentDetailItem : public UIBase {
 public:
  using Inert = UIEquipmentDetailItem;
  UIEquipmentDetailItem();

  void SetValueCode(std::uint16_t equip_id, int lv);

 private:
  Add<UIEquipmentIcons> _icon;
};
