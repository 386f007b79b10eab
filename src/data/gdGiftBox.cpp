/*
 * Fills the gift box and its history from replies and removes gifts once they are received,
 * keeping the home data's box values up to date.
 */
#include "data/gdGiftBox.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "data/gdHome.h"
#include "protocol/Box.h"

void gdUserDataGiftBox::DeleteBox(std::uint64_t box_no) {
  const auto gift =
      std::find_if(Box.begin(), Box.end(), [&](const gdGiftBox& g) { return g.box_no == box_no; });
  if (gift != Box.end()) Box.erase(gift);
}

RECEIVED(BoxList, UpdateGiftBox) {
  auto& gifts = gdUserData::GiftBox().Box;
  refill(gifts, reply.body.u_box);
  // Gifts with the same date keep the order in which they were sent.
  std::ranges::stable_sort(gifts, std::greater(), &gdGiftBox::in_date);
  gdUserData::Home().IsBoxChangedFlag = false;
  // The count is taken from the list just stored.
  gdUserData::Home().BoxCount = static_cast<std::uint16_t>(gifts.size());
}

RECEIVED(BoxHistory, UpdateGiftBoxHistory) {
  refill(gdUserData::GiftBox().BoxHistory, reply.body.u_box_history);
}

FORGET(BoxGet) { forgetAwakened(); }
RECEIVED(BoxGet, UpdateBoxGet) {
  gdUserData::Home().UpdateBox(reply.body.box_hash, reply.body.box_count);
  // Without a list in the reply, no gift is removed.
  for (const std::uint64_t box_no : reply.body.get_box_no_list.value_or(std::vector<std::uint64_t>()))
    gdUserData::GiftBox().DeleteBox(box_no);
  takeAwakened(reply.body);
  takeOver(reply.body);
}
