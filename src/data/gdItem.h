#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Item.h"

// A stack of items, and one of recipes. An empty one stays in its store with a `num` of 0.
struct gdItem : bsNetResCommonItem {
  const Table::M_ItemRow* Master() const;
};
struct gdCode : bsNetResCommonCode {
  const Table::M_CodeRow* Master() const;
};

struct gdUserDataItem {
  gdRecords<gdItem, &gdItem::item_id> Item;
  const gdItem* GetItem(std::uint16_t item_id) const;
};
struct gdUserDataCode {
  gdRecords<gdCode, &gdCode::code_id> Code;
};
