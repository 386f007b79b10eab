#include "game/missions/rewards/UISingleResultList14.h"

#include "game/Screens.h"

const Bindings& UISingleResultList14::GetInitialData() const {
  using Self = UISingleResultList14;
  static const Bindings all{
      Bind::get("clear_rank", &Self::title_sw_),          Bind::get("clear_rank/label_00", &Self::title_),
      Bind::get("clear_rank/label_01", &Self::body_),     Bind::get("reward_item", &Self::item_sw_),
      Bind::get("reward_item/list_get_win", &Self::win_), Bind::get("reward_item/label_01", &Self::name_),
      Bind::get("reward_item/label_num_00", &Self::x_),   Bind::get("reward_item/label_num_01", &Self::num_),
      Bind::get("reward_item/icon_item", &Self::icon_),
  };
  return all;
}

void UISingleResultList14::Show(const ResultAwardInfo& line, const Formats& formats) {
  const bool isTitle = line.Type == line.AType_Title, isDovin = line.Type == line.AType_Dovin;
  title_sw_->setActive(isTitle);
  item_sw_->setActive(!isTitle);
  (isTitle ? title_ : name_)->setText(line.Title);
  body_->setText(line.Body);
  num_->setText(formatText(isDovin ? formats.dovin : formats.count, line.Num));
  x_->setActive(!isDovin && !num_->text().empty());
  x_->setPosition({num_->object()->position().x - num_->size().x - 16, x_->position().y});
  win_->setActive(line.Already);
  ShowPicture(icon_, line.Icon);
}
