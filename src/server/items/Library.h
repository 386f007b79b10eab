#pragma once
#include "server/Call.h"

namespace server {

// The library remembers the kinds of equipment and chips, also when the last piece is gone. `give` tells it;
// so does whoever adds a piece in another way.
void collectEquipment(Call& call, std::uint16_t equip_id);
void collectInchip(Call& call, std::uint16_t inchip_id);

}  // namespace server
