#pragma once
#include "tools/pack/Packing.h"

namespace pack {

// Makes all of the content: the tables, what the makers make, the pictures that are left over, and the
// bundles. False when there are mistakes.
bool packAll(Packing& packing, const std::function<void(Packing&)>& makers = listMakers);

}  // namespace pack
