#include "game/powerup/UIPowerupPreview.h"

#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "ui/common/RedIf.h"

const Bindings& UIPowerupPreview::GetInitialData() const {
  using Self = UIPowerupPreview;
  static const Bindings all{
      Bind::add("", &Self::_item_list),
      Bind::add("btn_decide", &Self::_btn_decide),
      Bind::get("btn_decide/error", &Self::_error),
      Bind::get("cost/value", &Self::_cost_value),
      Bind::below("item"),
      Bind::get("exp_gage", &Self::_exp_gage),
      Bind::get("exp_gage_y", &Self::_exp_gage_y),
      Bind::get("level/after/value", &Self::_level_after_value),
      Bind::get("exp/value", &Self::_exp_value),
  };
  return all;
}

void UIPowerupPreview::show(PowerupLevel before, PowerupLevel after, std::uint32_t add, std::uint32_t cost) {
  const bool growsOn =
      after.lv < after.lv_max && rules::levelRow(*gdTable::Instance(), after.lv_type, after.lv + 1);
  _exp_gage->setValue(!growsOn ? 1 : after.lv == before.lv ? before.gauge() : 0);
  _exp_gage_y->setValue(after.gauge());
  _level_after_value->setText(std::to_string(after.lv));
  _exp_value->setText("+" + std::to_string(add));
  _item_list->UpdateButton(growsOn);

  const bool isTooDear = gdUserData::General().Dovin() < cost;
  _cost_value->setText(redIf(isTooDear, formatText("{0:#,0}", cost)));
  _error->setActive(isTooDear);
  _btn_decide->setEnabled(add > 0 && !isTooDear);
}
