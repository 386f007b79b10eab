#pragma once
#include "data/gdGiftBox.h"
#include "ui/UIBase.h"

class Label;
class Picture;

// A gift, in the box or in the history. The two layouts have their dates in groups of different names.
struct UIGiftRow : UIBase {
  UIGiftRow();
  void SetListButton(const bsNetResCommonReward& gift, const std::string& title, DateTime date);

 protected:
  Get<SceneObject> dates;

 private:
  Get<Picture> iconItem;
  Get<Label> labelItemName, labelTitle, labelYear, labelMonth, labelDay, labelHour, labelMinute;
};

// With its count, which always stays whole. `notOmit` leaves more of a companion's or a card's name.
std::string GetGiftName(const bsNetResCommonReward& gift, bool notOmit);
