#pragma once
#include "entities/gdRecords.h"
#include "protocol/Reply.h"
#include "protocol/common/GiftRecords.h"

// A gift that waits in the box, and one that was received.
struct gdGiftBox : bsNetResCommonGiftBox {};
struct gdGiftBoxHistory : bsNetResCommonGiftBoxHistory {};

struct gdUserDataGiftBox {
  std::vector<gdGiftBox> Box;  // the newest first
  std::vector<gdGiftBoxHistory> BoxHistory;

  void DeleteBox(std::uint64_t box_no);  // the first of this number
};
