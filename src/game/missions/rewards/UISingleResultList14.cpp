/*
 * Fills one row of a reward list, as a heading or as an item with its picture and number, in the
 * formats that the caller passes.
 */
#include "game/missions/rewards/UISingleResultList14.h"

#include "game/Screens.h"

UISingleResultList14::UISingleResultList14() {
  title_sw_.bind(this, "clear_rank");
  title_.bind(this, "clear_rank/label_00");
  body_.bind(this, "clear_rank/label_01");
  item_sw_.bind(this, "reward_item");
  win_.bind(this, "reward_item/list_get_win");
  name_.bind(this, "reward_item/label_01");
  x_.bind(this, "reward_item/label_num_00");
  num_.bind(this, "reward_item/label_num_01");
  icon_.bind(this, "reward_item/icon_item");
}

void UISingleResultList14::Show(const ResultAwardInfo& line, const Formats& formats) {
  const bool isTitle = line.Type == line.AType_Title, isDovin = line.Type == line.AType_Dovin;
  title_sw_->setActive(isTitle);
  item_sw_->setActive(!isTitle);
  (isTitle ? title_ : name_)->setText(line.Title);
  body_->setText(line.Body);
  // With Paid, 1500 dovin read 1,500D, but 1500 of an item read 1500.
  num_->setText(formatText(isDovin ? formats.dovin : formats.count, line.Num));
  x_->setActive(!isDovin && !num_->text().empty());
  // The x goes left of the number by its width and 16 more: a number at 200 that is 50 wide puts
  // it at 134.
  x_->setPosition({num_->object()->position().x - num_->size().x - 16, x_->position().y});
  win_->setActive(line.Already);
  ShowPicture(icon_, line.Icon);
}
