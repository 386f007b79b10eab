#pragma once
#include "engine/touch/Slider.h"
#include "game/powerup/GrowthItems.h"
#include "game/powerup/Powerup.h"
#include "rules/Growth.h"
#include "rules/Prices.h"
#include "tables/gdTable.h"
#include "ui/widgets/UICommonButton.h"

// The half of a power-up's panel that is the same whatever grows: the items, the level and the price that
// they come to, and the button that feeds them.
//
//   Add<UIPowerupPreview> _preview{this, ""};
//
//   _preview->_item_list->onChange = [this] { showValues(unit, _preview->Show(unit, levelOf)); };
class UIPowerupPreview : public UIBase {
 public:
  UIPowerupPreview();

  Add<UIPowerupItemList> _item_list;
  Add<UICommonButton> _btn_decide;
  bool isSmithy = false;  // writes the price as the smith does

  // Gives what the chosen items would make of a companion or a piece.
  template <class Thing>
  Thing Show(const Thing& thing, PowerupLevel (*levelOf)(const Thing&)) {
    const auto& master = *thing.Master();
    const std::uint32_t add = _item_list->GetExp(
        [&](auto& item, std::uint32_t num) { return rules::materialExp(item, num, master); });
    Thing grown = thing;
    rules::addExp(*gdTable::Instance(), grown, add);
    show(levelOf(thing), levelOf(grown), add, _item_list->GetCost(rules::feedingPrice(master, thing.lv, 1)));
    return grown;
  }

 private:
  void show(PowerupLevel before, PowerupLevel after, std::uint32_t add, std::uint32_t cost);

  Get<SceneObject> _error;
  Get<Slider> _exp_gage, _exp_gage_y;
  Get<Label> _level_after_value, _exp_value, _cost_value;
};
