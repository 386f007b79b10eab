#pragma once
#include "engine/ui/Picture.h"
#include "ui/widgets/UICommonButton.h"

// The square icon that stands for a thing or a person in lists and slots, with its marks. A list clears it
// before it shows the next one on it.
class UIIconTemplete00Base : public UIBase {
 public:
  using Inert = UIIconTemplete00Base;
  UIIconTemplete00Base();

  Add<UICommonButton> _btn;
  Get<Picture> _iconTex;

  void Clear();  // hides all marks and numbers

  void IsActive(bool on) { mark("ic_active", on); }      // chosen
  void IsDeactive(bool on) { mark("ic_deactive", on); }  // can't be chosen
  void IsEquip(bool on) { mark("ic_equipment", on); }    // in use
  void IsUseParty(bool on) { mark("ic_unit_party", on); }
  void IsIrai(bool on) { mark("ic_unit_irai", on); }  // away on a request
  void IsNew(bool on) { mark("ic_new", on); }
  void IsLock(bool on) { mark("ic_lock", on); }
  void IsAwake(bool on) { mark("ic_awake", on); }

  // Shown with their numbers.
  void Level(int value) { number("level", "level_value", value); }
  void Count(int value) { number("num_poss", "num_poss_value", value); }
  void Rarity(int value) { number("rare", "rare_value", value); }
  void EquipCount(int value) { number("ic_equipment", "num", value); }

 private:
  void mark(std::string_view child, bool on) { object()->find(child)->setActive(on); }
  void number(std::string_view child, std::string_view label, int value);
};
