/*
 * Fills one row with a gift's picture, name, title and date. SetListButton takes the name from
 * GetGiftName, which shortens it to a limit that depends on the kind of gift.
 */
#include "game/items/UIGiftRow.h"

#include "engine/base/Text.h"
#include "game/Screens.h"
#include "ui/common/RewardCategory.h"

std::string GetGiftName(const bsNetResCommonReward& gift, bool notOmit) {
  constexpr std::size_t longest[] = {0, 20, 14, 20, 20, 20, 20, 20, 14, 12, 16, 16};
  // A kind beyond the table has no limit to look up, and gets an empty name.
  if (gift.type >= std::size(longest)) return {};
  std::string name = RewardCategory::GetName(gift.type, gift.value, 2);
  // `notOmit` skips only these two cuts; the limit from the table holds in either case.
  if (!notOmit && gift.type == RewardKind::eUnit) name = cmnUtilities::StringCutter(name, 20);
  if (!notOmit && gift.type == RewardKind::eSpCard) name = cmnUtilities::StringCutter(name, 16);
  if (gift.type <= RewardKind::eSkillBlock) return cutUtf16(name, longest[gift.type]);
  const std::string count = gift.type == RewardKind::eDovin
                                ? " " + std::to_string(gift.num) + gdTable::GetString(Text::GIFTBOX_Dovin)
                                : gdTable::GetString(Text::GIFTBOX_Multiply) + std::to_string(gift.num);
  // The count is measured first and the name gets what remains. With a limit of 14, " 999999999枚"
  // takes 11 and leaves 3, as in "ドヴ…".
  return cmnUtilities::StringCutter(name, static_cast<int>(longest[gift.type] - utf16Length(count))) + count;
}

UIGiftRow::UIGiftRow() {
  iconItem.bind(this, "menu_btn_parts00/menu_btn/icon/ic");
  labelItemName.bind(this, "menu_btn_parts00/menu_btn/label_menu_btn00");
  labelTitle.bind(this, "menu_btn_parts00/menu_btn/label_menu_btn01");
  dates.bind(this, "menu_btn_parts00/menu_btn/normal");
  labelYear.bind(dates, "label_menu_btn04");
  labelMonth.bind(dates, "label_menu_btn05");
  labelDay.bind(dates, "label_menu_btn07");
  labelHour.bind(dates, "label_menu_btn08");
  labelMinute.bind(dates, "label_menu_btn10");
}

void UIGiftRow::SetListButton(const bsNetResCommonReward& gift, const std::string& title, DateTime date) {
  ShowPicture(iconItem, RewardCategory::GetIconResourceId(gift.type, gift.value));
  labelItemName->setText(GetGiftName(gift, false));
  labelTitle->setText(title);
  labelYear->setText(date.text("yyyy"));
  // Case matters in these patterns: MM is the month and mm the minute.
  labelMonth->setText(date.text("MM"));
  labelDay->setText(date.text("dd"));
  labelHour->setText(date.text("HH"));
  labelMinute->setText(date.text("mm"));
}
