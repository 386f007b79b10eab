#pragma once
#include "server/Call.h"

// Battle points come back one by one, the fuller the slower, until `bp_recovery_date`, when they are full.
//
//   require(spendBp(call, 1), status);
namespace server {

void recoverBp(Call& call);                    // every call begins with it
bool spendBp(Call& call, std::uint32_t cost);  // false when there aren't enough
void addBp(Call& call, std::uint32_t points);  // more than fit are held above the maximum

}  // namespace server
