/*
 * Writes what the chosen items would bring: the gauges, the level, the experience and the price.
 * The template Show works out the values and hands them to show, which also decides whether more
 * items may be added and whether the button can be pressed.
 */
#include "game/powerup/UIPowerupPreview.h"

#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "ui/common/RedIf.h"

UIPowerupPreview::UIPowerupPreview() {
  _item_list.bind(this, "");
  _btn_decide.bind(this, "btn_decide");
  _error.bind(this, "btn_decide/error");
  _cost_value.bind(this, "cost/value");
  _exp_gage.bind(this, "item/exp_gage");
  _exp_gage_y.bind(this, "item/exp_gage_y");
  _level_after_value.bind(this, "item/level/after/value");
  _exp_value.bind(this, "item/exp/value");
}

void UIPowerupPreview::show(PowerupLevel before, PowerupLevel after, std::uint32_t add, std::uint32_t cost) {
  const bool growsOn =
      after.lv < after.lv_max && rules::levelRow(*gdTable::Instance(), after.lv_type, after.lv + 1);
  // With no level gained, this gauge keeps the old progress; from level 3 to 4 it drops to 0, as
  // that progress belongs to level 3.
  _exp_gage->setValue(!growsOn ? 1 : after.lv == before.lv ? before.gauge() : 0);
  _exp_gage_y->setValue(after.gauge());
  _level_after_value->setText(std::to_string(after.lv));
  _exp_value->setText("+" + std::to_string(add));
  // This redraws the rows without calling onChange, so show can run inside that callback.
  _item_list->UpdateButton(growsOn);

  const bool isTooDear = gdUserData::General().Dovin() < cost;
  if (isSmithy)
    showSmithsPrice(_cost_value, cost, isTooDear);
  else
    _cost_value->setText(redIf(isTooDear, formatText("{0:#,0}", cost)));
  _error->setActive(isTooDear);
  _btn_decide->setEnabled(add > 0 && !isTooDear);
}
