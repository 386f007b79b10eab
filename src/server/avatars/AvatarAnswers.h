#pragma once
#include "server/Call.h"

namespace server {

// In one of the sets of any avatar.
bool isWorn(const Player& player, std::uint64_t equip_no);

}  // namespace server
