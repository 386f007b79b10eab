#pragma once
#include "protocol/common/PlayerRecords.h"

namespace server {

// Stamina comes back point by point, until `stamina_recovery_date`, when it is full.
void recover(bsNetResCommonStatus& status, DateTime now);
// False when there isn't enough.
bool spendStamina(bsNetResCommonStatus& status, std::uint32_t cost, DateTime now);
// More than fits is held above the maximum.
void addStamina(bsNetResCommonStatus& status, std::uint32_t points, DateTime now);

}  // namespace server
