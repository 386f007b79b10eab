#pragma once
#include <set>

#include "tools/pack/Packing.h"

// Puts the made files that M_Resource has rows for into their bundles, but for those that are to stay built
// in. It fills the bundles' columns and table, and adds
//
//   host/       the enciphered bundles and their container, as the asset host serves them
//   host.json   what the master reply says of the container
//   cache/      the files as a device has them after it has downloaded everything
void packBundles(pack::Packing& packing, const std::set<std::string>& builtIn);
