#pragma once
#include "server/Call.h"

namespace server {

// A chip that is about to be sold or eaten. Refuses one that isn't owned, is a favourite or sits in a block.
bsNetResCommonInchip takeSpareChip(Player& player, std::uint64_t inchip_no);

}  // namespace server
