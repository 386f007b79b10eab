#pragma once
#include "ui/widgets/UIIconTemplete00Base.h"

class Sprite;
struct gdEquipment;

// The icon of a piece, on ui_icon_template_00. Each fill sets all of it, so that lists can reuse it.
//
//   icon.SetEquip(equip_no);
//   icon.IsActive(equip_no == chosen);
class UIEquipmentIconBase : public UIIconTemplete00Base {
 public:
  using Inert = UIEquipmentIconBase;

  void SetEquip(
      std::uint64_t equip_no);  // the player's: also its level, and whether it is worn or a favourite
  void SetEquipId(std::uint16_t equip_id);  // picture and rarity. Both are empty for what doesn't exist
  std::uint64_t GetEquipNo() const { return _equip_no; }

  static std::uint32_t PictureOf(std::uint16_t equip_id);  // in M_Resource; 0: none

 private:
  std::uint64_t _equip_no = 0;
  std::uint32_t picture_ = 0;
};

// The icon at "icon_pos_1", with the marks of its kind and of a weapon's attack beside it.
class UIEquipmentIcons : public UIBase {
 public:
  using Inert = UIEquipmentIcons;
  UIEquipmentIcons();

  void SetEquip(std::uint64_t equip_no);
  void SetEquipId(std::uint16_t equip_id);

  void OnAwake() override;

 private:
  void SetEquipInf(std::uint16_t equip_id);

  Add<UIEquipmentIconBase> _icon_1;
  Get<Picture> _icon_2;
  Get<Sprite> _icon_3;
};
