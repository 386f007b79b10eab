#pragma once
#include "tools/pack/Packing.h"

namespace pack {

// Makes all of the content: the tables, what the makers make, the pictures that are left over, and the
// bundles. False when there are mistakes. A test names the makers that it is about.
bool packAll(Packing& packing, const std::set<std::string>& makers = {});

}  // namespace pack
