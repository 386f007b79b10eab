/*
 * Uses an item and tells its effect by comparing the player's data before and after the request.
 * raisedBy picks the value to compare by the item's category, and the same category then picks the
 * dialog.
 */
#include "game/items/ItemUse.h"

#include "data/gdItem.h"
#include "data/gdUserGeneral.h"
#include "entities/gdBelongings.h"
#include "game/Screens.h"
#include "protocol/Inventory.h"
#include "tables/ids/Values.h"
#include "ui/dialog/WithMarkup.h"

namespace {

using ItemCategory = Table::eM_ItemCategory;

// What an item of this category raises.
std::int64_t raisedBy(int category) {
  const gdUserGeneral& player = gdUserData::General();
  switch (category) {
    case ItemCategory::eCat05:
      return player.StaminaNow().now;
    case ItemCategory::eCat06:
      return player.EquipmentHolderMax();
    case ItemCategory::eCat07:
      return player.InchipHolderMax();
    default:
      return player.BpNow().now;
  }
}

void tellOfRoom(int dialog, std::int64_t gain, std::int64_t owned, std::int64_t limit) {
  const std::string count = std::to_string(owned);
  // The count turns red once the holder is full: 29 of 30 stays plain, 30 of 30 is red.
  UIDialogHolder::Open(
      {dialog,
       {gain, WithMarkup{owned < limit ? count : gdTable::GetString(Text::FONT_COLOR_RED) + count + "[-]"},
        limit}});
}

}  // namespace

Task<> ItemUse(std::uint16_t item_id) {
  const int category = column(gdTable::Instance()->Item.Item(item_id), &Table::M_ItemRow::category);
  // Has to be read before the request, whose reply changes the player's data. If stamina goes from
  // 40 to 90, the dialog tells of 50.
  const std::int64_t before = raisedBy(category);
  if (!co_await netSeqItemUse::Ask({item_id})) {
    UIDialogHolder::Open(Dialog::ITEM_USE_ERROR);
    co_return;
  }
  const std::int64_t now = raisedBy(category), gain = now - before;
  // A category without a branch here ends quietly, although the item has been used.
  if (category == ItemCategory::eCat05)
    UIDialogHolder::Open({Dialog::ITEM_USE_SUCCESS_05, {gain}});
  else if (category == ItemCategory::eCat06)
    tellOfRoom(Dialog::ITEM_USE_SUCCESS_06, gain, gdUserData::Equipment().Equipment.size(), now);
  else if (category == ItemCategory::eCat07)
    tellOfRoom(Dialog::ITEM_USE_SUCCESS_07, gain, gdUserData::Inchip().QelInchip.size(), now);
  else if (category == ItemCategory::eCat09)
    UIDialogHolder::Open({Dialog::ITEM_USE_SUCCESS_09, {gain}});
}
