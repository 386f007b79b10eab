/*
 * Finds the table rows behind owned items and codes, and passes the whole reply to a sale or a use
 * on to takeOver, with no bookkeeping of its own.
 */
#include "data/gdItem.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "protocol/Inventory.h"
#include "tables/gdTable.h"

const Table::M_ItemRow* gdItem::Master() const { return gdTable::Instance()->Item.Item(item_id); }
const Table::M_CodeRow* gdCode::Master() const { return gdTable::Instance()->Code.Item(code_id); }

const gdItem* gdUserDataItem::GetItem(std::uint16_t item_id) const {
  return lookUp(Item, item_id, "アイテムID不正");
}

RECEIVED(ItemSale, UpdateItemSale) { takeOver(reply.body); }
RECEIVED(ItemUse, UpdateItemUse) { takeOver(reply.body); }
RECEIVED(CodeSale, UpdateCodeSale) { takeOver(reply.body); }
