#pragma once
#include "protocol/common/GiftRecords.h"
#include "server/Call.h"

namespace server {

struct GiftBox {
  static constexpr const char* kind = "gift box";
  std::string box_hash;  // another one whenever it changes
  std::uint16_t box_count = 0;
  std::vector<bsNetResCommonGiftBox> u_box;
  RECORD(GiftBox, box_hash, box_count, u_box)
};
NUMBER(bsNetResCommonGiftBox, box_no)

// Takes a gift out of it, into the player's hands and the history. False when it isn't there, or stays for
// lack of room.
bool receive(Call& call, std::uint64_t box_no);
// After `u_box` was changed in any way but by `post`.
void boxChanged(Call& call);

}  // namespace server
